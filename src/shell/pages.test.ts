import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { alert, Cancelled, confirm, dropQuestions, notice, question, toast, toastSuccess } from './message'
import { goBack, openPage, relaunch, returnTo, speakFor, startPages, topPage } from './pages'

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
  Object.assign(topPage.value!, { heading: 'Form' })
  notice.value = undefined
})

const shown = () => topPage.value!.path
const asked = (text: string) => vi.waitUntil(() => question.value?.text?.includes(text) && question.value)

/** An action whose write ends now, on the form or after the user has left it. */
async function sent(left = '') {
  const action = { page: topPage.value, since: Date.now(), name: 'lamp' }
  // what the user does, and the answer, come in tasks of their own
  await new Promise(resolve => setTimeout(resolve))
  if (left) await openPage(left)
  await new Promise(resolve => setTimeout(resolve))
  speakFor(action)
}

it('goes on after a write as long as the user is on its page', async () => {
  await sent()
  toastSuccess('Sent')
  expect(notice.value?.text).toBe('Sent')
  await returnTo('/home')
  toast('Thanks')
  expect([shown(), notice.value?.text]).toEqual(['/home', 'Thanks'])
})

it('names the page that the user has left, and neither moves them nor asks them anything', async () => {
  await sent('/other')
  toastSuccess('Sent')
  expect(notice.value?.text).toMatch(/Form lamp.*Sent/)
  toast('Next')
  expect(notice.value?.text).toMatch('Sent')
  await expect(confirm('Again?')).rejects.toBeInstanceOf(Cancelled)
  await sent('/third')
  expect([await goBack(), await returnTo('/home'), await openPage('/result')]).toEqual([false, false, false])
  expect(shown()).toBe('/third')
})

it('ends the action of a left page with the message that the user has to read', async () => {
  await sent('/other')
  const told = expect(alert('Refused')).rejects.toBeInstanceOf(Cancelled)
  ;(await asked('Refused')).answer(0)
  await told
})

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
