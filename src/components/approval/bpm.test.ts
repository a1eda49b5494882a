import { beforeEach, expect, test, vi } from 'vitest'
import { bpmFormHelper, type BpmBusinessForm } from './bpm'
import { readOpinion } from './readOpinion'
import { isWaiting } from './taskEvents'
import { onEvent } from '@/shell/events'
import { Cancelled, notice, question, toast } from '@/shell/message'
import { goBack } from '@/shell/pages'

vi.mock('@/shell/pages', async load => ({ ...(await load<object>()), goBack: vi.fn() }))

const fetch = vi.fn<typeof globalThis.fetch>()
vi.stubGlobal('fetch', fetch)
const answer = (body: object) => fetch.mockImplementation(async () => Response.json(body))
const nextTask = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  vi.clearAllMocks()
  notice.value = undefined
})

const instance = { id: 'i1', defId: 'd1', actDefId: 'a1' }
test.each([
  [
    { taskId: '7' },
    { task: { id: '7', instId: 'i1', nodeId: 'n1' }, instance },
    { taskId: '7', nodeId: 'n1' },
  ],
  [{ instanceId: 'i1' }, { instance }, { instanceId: 'i1', defId: 'd1', started: 'a1' }],
  [{ flowKey: 'MTP', defId: 'd0' }, {}, { defId: 'd0' }],
])('%j is loaded with what an action will need', async (query, data, expected) => {
  answer({ isOk: true, data: { ...data, form: { formValue: '{"pageKey":"creditLimit","taskId":"XY1"}' } } })
  const flow = await bpmFormHelper.init(query)
  expect(flow.flowRequestParam).toMatchObject(expected)
  expect(flow.urlQuery).toEqual({ pageKey: 'creditLimit', taskId: 'XY1' })
})

test.each([undefined, '', 'no json', 'null', '"text"'])(
  'a form value of %j names no form',
  async formValue => {
    answer({ isOk: true, data: { form: { formValue } } })
    expect((await bpmFormHelper.init({ taskId: '7' })).urlQuery).toEqual({})
  },
)

test.each([
  ['节点配置了全局表单', 'approval.desktopOnly'],
  ['任务不存在', '任务不存在'],
])('refused with "%s", the page closes once the user has read "%s"', async (msg, shown) => {
  answer({ isOk: false, msg })
  const failed = expect(bpmFormHelper.init({ taskId: '7' })).rejects.toMatchObject({ claimed: true })
  await vi.waitFor(() => expect(question.value?.text).toBe(shown))
  expect(goBack).not.toHaveBeenCalled()
  question.value!.answer(0)
  await failed
  expect(goBack).toHaveBeenCalledOnce()
  expect(notice.value).toBeUndefined()
})

test.each([
  ['节点配置了全局表单', true],
  ['任务不存在', false],
])('whether a task that is refused with "%s" is waiting: %s', async (msg, expected) => {
  answer({ isOk: false, msg })
  expect(await isWaiting('7')).toBe(expected)
})

const getBpmData = () => 'record'
const pass = () => true
const checkEdits = async () => ({ valid: false, message: '缺少城市' })
test.each<[string, BpmBusinessForm, string | undefined, string]>([
  ['agree', { getBpmData, customValid: pass }, undefined, 'passes'],
  ['agree', { getBpmData, asyncCustomValid: async () => {} }, undefined, 'says nothing against it'],
  [
    'agree',
    { getBpmData, customValid: pass, asyncCustomValid: async () => true },
    'bpm.formValidationFailed',
    'has two checks',
  ],
  ['addDo', { getBpmData }, 'bpm.formValidationFailed', 'has no check'],
  ['reject', { getBpmData }, undefined, 'has no check, and needs none'],
  ['reject', {}, 'bpm.getBpmDataFailed', 'has no data'],
  [
    'agree',
    { getBpmData, customValid: () => ({ valid: false, message: '缺少金额' }) },
    '缺少金额',
    'gives its reason',
  ],
  ['agree', { getBpmData, customValid: () => (toast('请判责'), false) }, '请判责', 'has told its reason'],
  ['turn', { getBpmData, checkEdits }, '缺少城市', 'would store incomplete changes'],
  ['carbonCopy', { getBpmData, checkEdits }, undefined, 'has incomplete changes, but stores none'],
  ['turn', { getBpmData: async () => ({ valid: false, message: '未加载' }) }, '未加载', 'refuses its data'],
])('%s: a form that %4$s', async (alias, form, reason) => {
  const data = bpmFormHelper.getFormData(form, { alias, name: '' })
  if (reason) await expect(data).rejects.toBeInstanceOf(Cancelled)
  else expect(await data).toBe('record')
  expect(notice.value?.text).toBe(reason)
})

test.each([
  [{ action: 'agree', taskId: '7' }, 'task/doActionV2', ['7']],
  [{ action: 'start', defId: 'd1' }, 'instance/doActionV2', []],
  [{ action: 'carbonCopy', taskId: '7' }, 'instance/doCarbonCopyAction', []],
])('%j goes to %s, and the lists hear of a task that was handled', async (action, path, handled) => {
  const heard = vi.fn()
  const off = onEvent('tasks-handled', heard)
  answer({ isOk: true })
  await bpmFormHelper.submit(action)
  expect(fetch.mock.calls[0]![0]).toBe(`/vexor-vexorbpm/bpm/${path}`)
  expect(heard.mock.calls.flat(2)).toEqual(handled)
  off()
})

test('an action that the service refuses is told once, in words to be read', async () => {
  answer({ isOk: false, msg: '流程已挂起' })
  const failed = expect(bpmFormHelper.submit({ action: 'agree', taskId: '7' })).rejects.toThrow('流程已挂起')
  await vi.waitFor(() => expect(question.value?.text).toBe('流程已挂起'))
  question.value!.answer(0)
  await failed
  await nextTask()
  expect(notice.value).toBeUndefined()
})

test.each([
  ['%u540C%u610F%2050%25%20%B7', '同意 50% ·'],
  ['%E5%90%8C%E6%84%8F', '同意'],
  ['%25E5%2590%258C%25E6%2584%258F', '同意'],
  ['同意 100%', '同意 100%'],
  [undefined, ''],
  [null, ''],
])('the opinion %s reads %s', (stored, text) => {
  expect(readOpinion(stored)).toBe(text)
})
