import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { Cancelled, confirm, dropQuestions, question } from './message'
import { openPage, relaunch, startPages } from './pages'

const component = { render: () => null }
beforeAll(() =>
  startPages(
    {
      tabs: ['/home'],
      roots: [],
      load: async title => ({ component, title }),
      guard: () => undefined,
      failed() {},
    },
    '/home',
  ),
)
beforeEach(async () => {
  await relaunch('/home')
  await openPage('/form')
})

const asked = (text: string) => vi.waitUntil(() => question.value?.text?.includes(text) && question.value)

it('asks one question after the other, and only on its own page', async () => {
  const [first, second, late] = [confirm('One?'), confirm('Two?'), confirm('Three?').catch(error => error)]
  ;(await asked('One')).answer(0)
  await first
  const two = await asked('Two')
  await openPage('/other')
  two.answer(0)
  await second
  expect(await late).toBeInstanceOf(Cancelled)

  const dropped = [confirm('Four?'), confirm('Five?')].map(one => one.catch(error => error))
  await asked('Four')
  dropQuestions()
  expect(await Promise.all(dropped)).toEqual([expect.any(Cancelled), expect.any(Cancelled)])
})
