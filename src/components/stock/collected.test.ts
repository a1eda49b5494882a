/*
 * Checks how collected entries merge into form lines, and how typed and scanned codes become
 * units. The first test calls the merging functions directly, the others drive `useCollecting`.
 * `collect` leaves each look-up pending in `asked` until the test answers it, so a test decides
 * what happens while a look-up is still running.
 */
import { expect, it } from 'vitest'
import {
  codeOf,
  codesIn,
  countOf,
  mergeIntoLines,
  withoutUnit,
  type Collected,
  type Collecting,
} from './collected'
import { useCollecting } from './useCollecting'
import { t } from '@/locale'
import { notice } from '@/shell/message'
import { RequestError } from '@/signin/failure'

const unit = (vinOrSn: string, pctCode = 'P'): Collected => ({ vinOrSn, pctCode })
const goods = (count: number): Collected => ({ pctCode: 'P', isByList: true, count })

it('keeps units and goods without a code of one product apart, each unit once, and the newest count', () => {
  const first = mergeIntoLines([], [unit('A'), goods(2), unit('B', 'Q')])
  // The goods' count goes from 2 to 5 instead of adding up to 7. A is skipped as a duplicate, and
  // C joins its line although its code is in `vin`.
  const lines = mergeIntoLines(first, [goods(5), unit('A'), { vin: 'C', pctCode: 'P' }])
  expect(lines.map(countOf)).toEqual([2, 5, 1])
  expect(codesIn(lines)).toEqual(['A', 'C', 'B'])
  expect(withoutUnit(lines, 'B').map(countOf)).toEqual([2, 5])
  expect(mergeIntoLines([], [unit('A'), unit('C')], codeOf)).toHaveLength(2)
})

function collect(record: Partial<Collecting<Collected>> = {}) {
  const asked: { code: string; answer(reply: { data?: Collected; msg?: string }): void }[] = []
  const find: Collecting<Collected>['find'] = code => new Promise(answer => asked.push({ code, answer }))
  return {
    asked,
    ...useCollecting(
      () => ({ find, ...record }),
      () => ['HELD'],
    ),
  }
}

it('adds a unit once when two lookups bring it, and waits for both', async () => {
  const { asked, typed, enter, scanned, settle, units } = collect()
  typed.value = 'ab1'
  void enter()
  void scanned('ab1')
  // Called before any reply, because `settle` waits for the look-ups that are running at that
  // moment.
  const settled = settle()
  expect(asked.map(({ code }) => code)).toEqual(['AB1', 'ab1'])
  for (const { answer } of asked) answer({ data: unit('AB1') })
  // Both replies carry AB1: the first adds the unit, the second is refused as already present, and
  // one refusal makes the result false.
  expect(await settled).toBe(false)
  expect([units.value, typed.value]).toEqual([[unit('AB1')], ''])
})

it('lists a refused code, keeps it in the field, and does not ask again when the field is left', async () => {
  const { asked, typed, enter, settle, scanned, units, missed } = collect({ upperCaseScans: true })
  typed.value = 'x'
  const entered = enter()
  asked[0]!.answer({ msg: 'X 已签收' })
  await entered
  expect([notice.value?.text, typed.value, units.value]).toEqual(['X 已签收', 'x', []])
  expect(missed.value).toEqual([{ code: 'X', reason: 'X 已签收' }])
  // The field still holds the text that was last tried, so leaving it starts no look-up and
  // nothing is left to wait for.
  expect(await settle()).toBe(true)
  await scanned('held')
  expect([asked.length, notice.value?.text]).toEqual([1, t('agentProviderOrder.vinOrSnExists')])
})

it('keeps a code without an answer, asks for it again before the units are sent, and lists a refused one', async () => {
  const answers = ['lost', 'refused', 'lost', 'found']
  const { missed, scanned, settle, hasUnits, units } = useCollecting(
    () => ({
      async find(code: string) {
        const answer = answers.shift()
        if (answer === 'lost') throw new RequestError(0, '网络错误')
        return answer === 'found' ? { data: unit(code) } : { msg: 'B 已签收' }
      },
    }),
    () => [],
  )
  await scanned('A')
  await scanned('B')
  expect(missed.value.map(({ reason }) => reason)).toEqual(['网络错误', 'B 已签收'])
  // A has no answer yet, so closing would lose it. This `settle` asks again and uses up the second
  // "lost"; the next one gets "found".
  expect([hasUnits(), await settle(), units.value.length]).toEqual([true, false, 0])
  expect([await settle(), units.value]).toEqual([true, [unit('A')]])
  expect(missed.value.map(({ code }) => code)).toEqual(['B'])
})

it('drops a reply that was asked for in an earlier opening, and keeps the goods without a code', async () => {
  const { asked, scanned, addGoods, dropUnits, total } = collect({
    goods: { load: async () => [], fromStock: true },
  })
  addGoods([{ pctCode: 'P' }])
  const late = scanned('A')
  // Starts a new opening, so the late reply for A no longer matches and is ignored.
  dropUnits()
  asked[0]!.answer({ data: unit('A') })
  await late
  expect(total.value).toBe(1)
})
