import { beforeEach, expect, it } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { handover } from './handover'
import { navigating } from '@/shell/pages'

interface Order {
  lines: string[]
}
const order = handover<Order>('order')
let lastId = 1
const open = (path: string, id = ++lastId) => {
  navigating.value = true
  const page = inComponent(order.take, { id, path })
  navigating.value = false
  return page
}
beforeEach(() => sessionStorage.clear())

it('reaches the page opened next, as a copy, and no other', () => {
  const given = { lines: ['A1'] }
  order.give(given)
  const { result } = open('/checkout')
  given.lines.push('B2')
  expect(result.value).toEqual({ lines: ['A1'] })
  expect(open('/checkout').result.value).toBeUndefined()

  order.give(given)
  // the page could not be opened
  navigating.value = true
  navigating.value = false
  expect(open('/checkout').result.value).toBeUndefined()
})

it('comes back with its page after a reload, until the page closes', () => {
  order.give({ lines: ['A1'] })
  open('/checkout')
  expect(open('/detail', 1).result.value).toBeUndefined()
  const reloaded = open('/checkout', 1)
  expect(reloaded.result.value).toEqual({ lines: ['A1'] })
  reloaded.close()
  expect(open('/checkout', 1).result.value).toBeUndefined()
})
