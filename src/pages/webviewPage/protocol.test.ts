import { expect, test } from 'vitest'
import { requiredText, serve, type Actions } from './protocol'
import { Cancelled } from '@/shell/message'

const actions: Actions = {
  echo: params => requiredText(params, 'url'),
  silent: () => undefined,
  cancelled: () => Promise.reject(new Cancelled()),
  broken: () => Promise.reject(new Error('no camera')),
}

test.each([
  [null],
  ['text'],
  [{}],
  [{ data: null }],
  [{ data: [] }],
  [{ data: { type: 'h5', action: 'silent' } }],
])('%j is no request', async message => expect(await serve(message, actions)).toBeUndefined())

test.each([
  ['echo', { url: 'a' }, { success: true, result: 'a' }],
  ['silent', undefined, { success: true }],
  ['echo', null, { success: false, error: '缺少 url 参数' }],
  ['echo', { url: 12 }, { success: true, result: '12' }],
  ['echo', { url: ['a'] }, { success: false, error: '参数 url 的类型不正确' }],
  ['silent', 'text', { success: false, error: '参数 params 的类型不正确' }],
  ['foo', {}, { success: false, error: '未知 action：foo' }],
  ['constructor', {}, { success: false, error: '未知 action：constructor' }],
  ['toString', {}, { success: false, error: '未知 action：toString' }],
  [undefined, {}, { success: false, error: '未知 action：undefined' }],
  [['silent'], {}, { success: false, error: '未知 action：["silent"]' }],
  ['cancelled', {}, { success: false, error: { errMsg: 'cancelled:fail cancel' } }],
  ['broken', {}, { success: false, error: { errMsg: 'broken:fail no camera' } }],
])('%j with %j is answered by %j', async (action, params, outcome) => {
  const reply = await serve({ data: { type: 'H5', action, params, requestId: 'r1' } }, actions)
  expect(reply).toStrictEqual({ action, requestId: 'r1', ...outcome })
})
