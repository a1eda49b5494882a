import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { inComponent } from '../../../tests/inComponent'
import { useSectionOptions, type ChoiceSection } from './filter'
import type { Option } from '@/components/form/options'
import { RequestError } from '@/signin/request'
import { flushPending } from '@/utils/usePending'

const models: Record<string, string[]> = { city: ['C1', 'C3'], cargo: ['C3', 'H8'] }

it('fetches options anew when an answer changes that they follow, and drops what is no longer offered', async () => {
  const values = reactive({ series: 'city', models: ['C1', 'C3'] })
  const fetch = vi.fn(async (series: string) => models[series]!.map(value => ({ value })))
  const section: ChoiceSection<typeof values> = { options: ({ series }) => fetch(series), multiple: true }
  const page = { id: 1 }
  const { result } = inComponent(
    () =>
      useSectionOptions(
        () => section,
        () => values,
        offered => (values.models = values.models.filter(offered)),
      ),
    page,
  )
  await flushPending(page)
  expect(values.models).toEqual(['C1', 'C3'])

  fetch.mockRejectedValueOnce(new RequestError(0, 'no network'))
  values.series = 'cargo'
  await vi.waitFor(() => expect(result.loader.state).toBe('failed'))
  expect([result.options.value, values.models]).toEqual([[], ['C1', 'C3']])
  result.retry()
  // whoever applies the filter waits for it
  await flushPending(page)
  expect([result.options.value, values.models]).toEqual([[{ value: 'C3' }, { value: 'H8' }], ['C3']])
  expect(fetch).toHaveBeenCalledTimes(3)
})

it('offers nothing of an answer that was taken back while its options were on their way', async () => {
  const values = reactive({ province: '33' })
  let arrive = (_: Option[]) => {}
  const fetch = () => new Promise<Option[]>(resolve => (arrive = resolve))
  const section: ChoiceSection<typeof values> = { options: ({ province }) => (province ? fetch() : []) }
  const page = { id: 1 }
  const { result } = inComponent(
    () =>
      useSectionOptions(
        () => section,
        () => values,
        () => undefined,
      ),
    page,
  )
  values.province = ''
  await nextTick()
  arrive([{ value: '3301' }])
  await flushPending(page)
  expect(result.options.value).toEqual([])
})
