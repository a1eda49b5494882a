/*
 * Works through the to-do page: approving tasks together, alone and beside a colleague, and
 * handling notices. Calls to doBatchAction are counted or held, so that a test can tell what was
 * really sent from what the page says. Tasks and notices are recognised by text read from the page
 * during the test, not by fixed codes.
 */
import { expect, test } from 'vitest'
import { tab } from './forms'
import { holdCall, loseAnswer, sentTo } from './network'
import { answer, button, listed, said, see, signIn, tap, top } from './phone'

test('several tasks are approved at once and only once, and stand among the handled ones', async () => {
  const phone = await signIn('maker')
  await tap(phone, '待办')
  const tasks = top(phone).getByRole('article')
  const names = await Promise.all(
    [0, 1].map(i =>
      tasks
        .nth(i)
        .getByText(/^[A-Z]{2}\d+$/)
        .innerText(),
    ),
  )
  const waiting = () => top(phone).getByRole('tab', { name: '事项办理' }).getByRole('strong').innerText()
  const before = Number(await waiting())

  const sent = sentTo(phone, 'doBatchAction')
  // The reply is lost although the tasks get handled, so the page has to learn of the success
  // without sending the batch again.
  await loseAnswer(phone, 'doBatchAction')
  for (const name of names) await top(phone).getByRole('checkbox', { name }).click()
  await tap(phone, '批量同意')
  await answer(phone, '确定要同意选中的 2 项吗？')

  await said(phone, '操作成功')
  expect(sent).toHaveLength(1)
  await expect.poll(waiting).toBe(String(before - 2))
  expect(await top(phone).getByText(names[0]!).count()).toBe(0)
  await tab(phone, '我的已办')
  for (const name of names) await see(phone, name)
})

test('what a colleague has handled is not sent with the others, and leaves the list', async () => {
  const [phone, other] = await Promise.all([signIn('maker'), signIn('maker')])
  for (const one of [phone, other]) await tap(one, '待办')
  const names = top(phone)
    .getByRole('article')
    .getByText(/^[A-Z]{2}\d+$/)
  // allInnerTexts does not wait, so the second task has to be there first.
  await names.nth(1).waitFor()
  const [first, second] = await names.allInnerTexts()
  for (const name of [first, second]) await top(phone).getByRole('checkbox', { name }).click()
  await top(other).getByRole('checkbox', { name: second }).click()
  const release = await holdCall(other, 'doBatchAction')
  await tap(other, '批量同意')
  // The wait is set up before the confirmation and awaited before going back, so the call is on
  // its way and unanswered when goBack runs.
  const sending = other.waitForRequest(/doBatchAction/)
  await answer(other, '确定要同意选中的 1 项吗？')
  await sending
  // on a tab, this would leave the app
  await other.goBack()
  release()
  await said(other, '操作成功')

  const sent = sentTo(phone, 'doBatchAction')
  await tap(phone, '批量退回')
  await answer(phone, '确定要退回选中的 2 项吗？')
  // The page finds out before it sends anything: the handled task drops out of the choice, and the
  // other stays ticked.
  await answer(phone, '有 1 项已经处理')
  await see(phone, '已选 1 项')
  expect(await top(phone).getByText(second!).count()).toBe(0)
  expect(sent).toHaveLength(0)
})

test('a task approved on its own page is gone from the list when the user comes back', async () => {
  const phone = await signIn('maker')
  await tap(phone, '待办')
  // every area has started tasks, so this one may be far down the list
  await top(phone).getByPlaceholder('请输入订单号').fill('XY')
  const task = listed(phone, '信用额度申请').first()
  const name = await task.getByText(/^XY\d+$/).innerText()
  await task.getByText(name).click()
  await tap(phone, '同意')
  await answer(phone, '任务处理成功')
  // This button marks the return to the list; a count of 0 taken earlier could come from the
  // task's own page.
  await button(phone, '批量同意').waitFor()
  expect(await top(phone).getByText(name).count()).toBe(0)
})

test('a notice is marked read and deleted, and the following pages miss none', async () => {
  const phone = await signIn('agent')
  const received = new Set<string>()
  let total = 0
  // Listening starts before the tab is opened, so the first page of notices counts. The set
  // ignores notices that come twice when the list is loaded again.
  phone.on('response', async reply => {
    if (!reply.url().endsWith('/notification/page')) return
    const { data } = await reply.json()
    total = data.total
    for (const { id } of data.records) received.add(id)
  })
  await tap(phone, '待办')
  const tab = top(phone).getByRole('tab', { name: '消息通知' })
  await tab.click()
  const unread = async () => Number(await tab.getByRole('strong').innerText())
  const before = await unread()

  const rows = top(phone).locator('.notice-row')
  // The time identifies the notice even when rows move around it, as long as no other row shows
  // the same one.
  const time = await rows
    .nth(1)
    .getByText(/^\d{4}-/)
    .innerText()
  const notice = rows.filter({ hasText: time })
  const act = async (action: string) => {
    await tap(notice, '更多')
    await tap(notice, action)
  }
  await loseAnswer(phone, /markRead/)
  await act('已读')
  // there was no reply, so the list and the count are loaded again
  await answer(phone, '服务器无响应')
  await expect.poll(unread).toBe(before - 1)
  await act('删除')
  await answer(phone, '确定要删除这条通知吗')
  await expect.poll(() => notice.count()).toBe(0)

  await expect
    .poll(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      return top(phone).getByText('没有更多数据了').count()
    })
    .toBe(1)
  // total is that of the latest reply, after the deletion, while the set still holds the deleted
  // notice. With 30 at first, total is 29 and 30 ids are expected; a notice skipped because the
  // pages shifted would leave 29.
  expect(received.size).toBe(total + 1)
})

test('a notice about a task leads to the tasks', async () => {
  const phone = await signIn('provider')
  await tap(phone, '待办')
  await tab(phone, '消息通知')
  await tap(phone, /^您有新的待办/)
  await button(phone, '批量同意').waitFor()
})
