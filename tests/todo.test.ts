import { expect, test } from 'vitest'
import { loseAnswer, sentTo } from './network'
import { signIn, top } from './phone'

test('several tasks are approved at once and only once, and stand among the handled ones', async () => {
  const phone = await signIn('maker')
  await top(phone).getByRole('button', { name: '待办', exact: true }).click()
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
  await loseAnswer(phone, 'doBatchAction')
  for (const name of names) await top(phone).getByRole('checkbox', { name }).click()
  await top(phone).getByRole('button', { name: '批量同意' }).click()
  await phone.getByText('确定要同意选中的 2 项吗？').waitFor()
  await phone.getByRole('button', { name: '确定' }).click()

  await phone.getByText('操作成功').waitFor()
  expect(sent).toHaveLength(1)
  await expect.poll(waiting).toBe(String(before - 2))
  expect(await top(phone).getByText(names[0]!).count()).toBe(0)
  await top(phone).getByRole('tab', { name: '我的已办' }).click()
  for (const name of names) await top(phone).getByText(name).waitFor()
})

test('a task approved on its own page is gone from the list when the user comes back', async () => {
  const phone = await signIn('maker')
  await top(phone).getByRole('button', { name: '待办', exact: true }).click()
  // every area has started tasks, so this one may be far down the list
  await top(phone).getByPlaceholder('请输入订单号').fill('XY')
  const task = top(phone).getByRole('article').filter({ hasText: '信用额度申请' }).first()
  const name = await task.getByText(/^XY\d+$/).innerText()
  await task.getByText(name).click()
  await top(phone).getByRole('button', { name: '同意', exact: true }).click()
  const dialog = phone.getByRole('dialog').filter({ hasText: '任务处理成功' })
  await dialog.getByRole('button', { name: '确定' }).click()
  await top(phone).getByRole('button', { name: '批量同意' }).waitFor()
  expect(await top(phone).getByText(name).count()).toBe(0)
})

test('a notice is marked read and deleted, and the following pages miss none', async () => {
  const phone = await signIn('agent')
  const received = new Set<string>()
  let total = 0
  phone.on('response', async reply => {
    if (!reply.url().endsWith('/notification/page')) return
    const { data } = await reply.json()
    total = data.total
    for (const { id } of data.records) received.add(id)
  })
  await top(phone).getByRole('button', { name: '待办', exact: true }).click()
  const tab = top(phone).getByRole('tab', { name: '消息通知' })
  await tab.click()
  const unread = async () => Number(await tab.getByRole('strong').innerText())
  const before = await unread()

  const rows = top(phone).locator('.notice-row')
  const time = await rows
    .nth(1)
    .getByText(/^\d{4}-/)
    .innerText()
  const notice = rows.filter({ hasText: time })
  const act = async (action: string) => {
    await notice.getByRole('button', { name: '更多' }).click()
    await notice.getByRole('button', { name: action, exact: true }).click()
  }
  await loseAnswer(phone, /markRead/)
  await act('已读')
  // there was no reply, so the list and the count are loaded again
  await phone.getByRole('button', { name: '确定' }).click()
  await expect.poll(unread).toBe(before - 1)
  await act('删除')
  await phone.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => notice.count()).toBe(0)

  await expect
    .poll(async () => {
      await rows.last().scrollIntoViewIfNeeded()
      return top(phone).getByText('没有更多数据了').count()
    })
    .toBe(1)
  expect(received.size).toBe(total + 1)
})

test('a notice about a task leads to the tasks', async () => {
  const phone = await signIn('provider')
  await top(phone).getByRole('button', { name: '待办', exact: true }).click()
  await top(phone).getByRole('tab', { name: '消息通知' }).click()
  await top(phone).getByRole('button', { name: '您有新的待办' }).first().click()
  await top(phone).getByRole('button', { name: '批量同意' }).waitFor()
})
