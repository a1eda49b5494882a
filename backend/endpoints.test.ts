// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import backend from './app'

const sent = vi.hoisted(() => [] as { method: string; url: string }[])
vi.mock('@/signin/upload', () => ({
  upload: ({ url }: { url: string }) => sent.push({ method: 'POST', url }),
}))
vi.stubGlobal('fetch', (url: string, { method }: { method: string }) => {
  sent.push({ method, url })
  return new Promise(() => undefined)
})

/**
 * Can be passed as any argument: it has every field and can be used as a list, an index or a text. In a path it is "0".
 */
const anything: never = new Proxy(() => anything, {
  get: (_, name) => {
    if (name === Symbol.toPrimitive || name === 'toJSON') return () => '0'
    return name === Symbol.iterator ? () => [anything].values() : anything
  },
}) as never

function functionsIn(name: string, value: unknown): [string, (...args: never[]) => unknown][] {
  if (typeof value === 'function') return [[name, value as never]]
  if (typeof value !== 'object' || !value) return []
  return Object.entries(value).flatMap(([key, inner]) => functionsIn(`${name} ${key}`, inner))
}

function isAnswered({ method, url }: (typeof sent)[number]) {
  const { pathname } = new URL(url, location.origin)
  const asked = new RegExp(`^${pathname.replaceAll('0', '.+')}$`)
  return backend.routes.some(route => route.method === method && asked.test(route.path))
}

test('every call that the app can make is answered', async () => {
  const files = import.meta.glob(['../src/api/*.ts', '!**/*.test.ts'], { eager: true })
  const unanswered: string[] = []
  const silent: string[] = []
  for (const [name, endpoint] of functionsIn('', files)) {
    // helper functions may throw with these arguments; an endpoint function that throws is found in `silent`
    void (async () => endpoint(anything, anything, anything))().catch(() => undefined)
    await new Promise(resolve => setTimeout(resolve))
    const calls = sent.splice(0)
    if (!calls.length) silent.push(name.split(' ').at(-1)!)
    for (const call of calls) if (!isAnswered(call)) unanswered.push(`${name}: ${call.method} ${call.url}`)
  }
  expect(unanswered).toEqual([])
  expect(silent, 'what src/api exports beside endpoint functions').toEqual(['told', 'banksIn', 'BpmRefusal'])
})
