/*
 * Checks how `routesOf` merges the calls of several files: what it refuses, and in which order it
 * returns the rest. `file` stands for a module whose default export is a list of GET calls.
 */
import { expect, test } from 'vitest'
import { del, get } from './calls'
import { routesOf } from './routes'

const file = (...paths: string[]) => ({ default: paths.map(path => get<null>(path)(() => null)) })

// Parameter names do not count: `/order/:id` and `/order/:orderNo` are both compared as `GET
// /order/:`.
test.each([
  ['/order/list', '/order/list'],
  ['/order/:id', '/order/:orderNo'],
])('%s and %s cannot both be answered', (one, other) => {
  expect(() => routesOf({ a: file(one), b: file(other) })).toThrow(
    `GET ${other} is answered twice: in a and in b`,
  )
})

test('one path can have a handler for each method', () => {
  const removal = del<null>('/order')(() => null)
  expect(routesOf({ a: file('/order'), b: { default: [removal] } })).toHaveLength(2)
})

test('a file that forgot to export its calls is not passed over', () => {
  expect(() => routesOf({ a: {} })).toThrow('a has no list of calls')
})

test('a path with a parameter hides no other', () => {
  const routes = routesOf({ a: file('/order/:id'), b: file('/order/list') })
  expect(routes.map(({ path }) => path)).toEqual(['/order/list', '/order/:id'])
})
