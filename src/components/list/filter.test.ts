/*
 * Checks the logic of the filter without its sheet: loading a section's options, grouping them
 * into chips, and what a tap or a new answer changes in the other answers. The loading tests run
 * `useSectionOptions` in a component with a `page` object, and `flushPending(page)` waits for the
 * load that it has registered. The other tests call plain functions with tables of cases.
 */
import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { inComponent } from '../../../tests/inComponent'
import {
  afterTap,
  chipsOf,
  excludedBy,
  useSectionOptions,
  type ChoiceSection,
  type FilterSection,
} from './filter'
import type { Option } from '@/components/form/options'
import { RequestError } from '@/signin/request'
import { flushPending } from '@/utils/usePending'

/**
 * C3 is in both series, so it is the choice that must outlive the change from city to cargo.
 */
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

  // Only the next call fails, so the retry gets the cargo models.
  fetch.mockRejectedValueOnce(new RequestError(0, 'no network'))
  values.series = 'cargo'
  await vi.waitFor(() => expect(result.loader.state).toBe('failed'))
  // The old options go as soon as the new fetch starts, but the choices are pruned only when
  // options arrive. A failure therefore costs the user nothing.
  expect([result.offer.value.rows, values.models]).toEqual([[], ['C1', 'C3']])
  result.retry()
  // applying the filter waits for this load
  await flushPending(page)
  expect([result.offer.value.rows, values.models]).toEqual([[{ value: 'C3' }, { value: 'H8' }], ['C3']])
  expect(fetch).toHaveBeenCalledTimes(3)
})

it('offers nothing of an answer that was taken back while its options were on their way', async () => {
  const values = reactive({ province: '33' })
  // Replaced by the resolver of the running fetch, which starts during setup because the watcher
  // is immediate.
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
  // Lets the watcher take the empty list first. Otherwise the reply below would still belong to
  // the latest load.
  await nextTick()
  arrive([{ value: '3301' }])
  await flushPending(page)
  expect(result.offer.value.rows).toEqual([])
})

it('makes one chip of the options of one label, with all their codes', () => {
  const all = ['通勤', '山地', '通勤', '货运'].map((label, i) => ({ value: `S${i}`, label }))
  expect(chipsOf(all.slice(0, 3), true)).toEqual([
    { label: '通勤', codes: ['S0', 'S2'] },
    { label: '山地', codes: ['S1'] },
  ])
  // Only S2 is offered, but the full list adds S0 to its chip. Labels that are not offered get no
  // chip.
  expect(chipsOf(all.slice(2, 3), all)).toEqual([{ label: '通勤', codes: ['S0', 'S2'] }])
})

// Each row has the chip's codes, the codes chosen before, the section's options and the codes
// chosen after. Some mix numbers and texts, since 1 and '1' are the same code.
it.each([
  ['adds all codes of the chip', ['a', 'b'], ['c'], {}, ['c', 'a', 'b']],
  ['takes them back, also when only some were chosen', ['a', 'b'], ['b', 'c'], {}, ['c']],
  ['keeps what must be kept', [1], ['1'], { keep: true }, ['1']],
  ['replaces a single choice', ['a'], ['c'], { multiple: false }, ['a']],
  ['leaves only the one that stands alone', ['-2'], ['1', '2'], { alone: -2 }, ['-2']],
  ['drops the one that stands alone for another', ['1'], ['-2'], { alone: '-2' }, ['1']],
])('a tap %s', (_, codes, chosen, section, after) => {
  expect(afterTap({ label: '', codes }, chosen, { multiple: true, ...section })).toEqual(after)
})

// Each row has the old answer, the new one and the fields to clear. In the third, the first day is
// removed and the last one stays the same, so nothing is new and nothing is cleared.
it.each([
  [{}, { from: '2025-03-01', to: '' }, ['type']],
  [{ from: '2025-03-01' }, { from: '2025-03-01', to: '2025-03-09' }, ['type', 'quick']],
  [{ from: '2025-03-01', to: '2025-03-09' }, { from: '', to: '2025-03-09' }, []],
  [undefined, { months: 3 }, ['type']],
])('a span that goes from %o to %o clears %o', (before, answer, cleared) => {
  const section: FilterSection<Record<'days' | 'type' | 'quick', unknown>> = {
    key: 'days',
    title: '',
    type: 'period',
    excludes: ['type'],
    endExcludes: ['quick'],
  }
  expect(excludedBy(section, answer, before)).toEqual(cleared)
})
