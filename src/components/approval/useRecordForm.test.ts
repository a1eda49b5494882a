import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { formContext, type FormContext } from './businessForm'
import { lineTable, useRecordForm } from './useRecordForm'
import { RequestError } from '@/signin/request'

const reply = <Data>(data: Data) => ({ code: 200, success: true, msg: '', data })
const settled = () => new Promise(resolve => setTimeout(resolve))

async function open(
  taskId: string | undefined,
  data: object | null,
  fetchLines = async () => [{ price: 3 }],
) {
  const context: FormContext = { popupVisible: false, needed: [], shown: [] }
  const fetch = vi.fn(async (_number: string) => reply(data))
  let shown!: ReturnType<typeof useRecordForm>
  createApp({
    setup() {
      const columns = [{ label: 'code' }, { label: 'price', decides: true as const }]
      shown = useRecordForm({ urlQuery: { taskId } }, fetch, () => [lineTable('', columns, fetchLines())])
      return () => null
    },
  })
    .provide(formContext, context)
    .mount(document.createElement('div'))
  await settled()
  return {
    ...shown,
    fetch,
    states: () => [...context.needed, ...context.shown].map(({ state }) => state),
    context,
  }
}

it('hands back what it loaded, and shows first what decides', async () => {
  const { form, tables, fetch } = await open('JG7', { flowNo: 'JG7', unknown: null })
  expect(fetch).toHaveBeenCalledExactlyOnceWith('JG7')
  expect([form.getBpmData(), form.customValid!()]).toEqual([{ flowNo: 'JG7', unknown: null }, true])
  expect(tables.data?.[0]).toMatchObject({
    columns: [{ label: 'price' }, { label: 'code' }],
    lines: [{ price: 3 }],
  })
})

it('is approved neither without its lines nor without its record, unless the process has none', async () => {
  const fetchLines = vi.fn(async () => [{ price: 3 }])
  fetchLines.mockRejectedValueOnce(new RequestError(0, 'offline'))
  const { context, states } = await open('JG7', { flowNo: 'JG7' }, fetchLines)
  expect(states()).toEqual(['ready', 'failed'])
  await context.shown[0]!.retry!()
  expect(states()).toEqual(['ready', 'ready'])

  expect((await open('gone', null)).form.customValid!()).toMatchObject({ valid: false })
  const { form, fetch } = await open(undefined, null)
  expect([form.customValid!(), form.getBpmData(), fetch.mock.calls]).toEqual([true, {}, []])
})
