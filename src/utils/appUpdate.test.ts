import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AppUpdater, newVersion } from './appUpdate'
import { fetchVersionInfo } from '@/api/entry'
import { openPage } from '@/shell/pages'
import { getAccessToken } from '@/signin/storage'

vi.mock('@/api/entry', () => ({ fetchVersionInfo: vi.fn() }))
vi.mock('@/shell/pages', () => ({ actionsEnded: vi.fn(), openPage: vi.fn(), topPage: { value: undefined } }))
vi.mock('@/signin/storage', () => ({ getAccessToken: vi.fn(() => 'token') }))

const published = {
  needUpdate: 1,
  currentVersion: '2.0.0',
  updateMode: '2',
  downLoadUrl: 'https://a.example/app.apk',
}
const answer = (change: object) =>
  vi.mocked(fetchVersionInfo).mockResolvedValue({ data: { ...published, ...change } } as never)

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  newVersion.value = undefined
})
afterEach(() => void vi.useRealTimers())

it('opens the update page 6 seconds later, once for all checks in between', async () => {
  answer({})
  const first = new AppUpdater().AppUpdateInfo()
  await Promise.all([first, new AppUpdater().AppUpdateInfo()])
  await vi.advanceTimersByTimeAsync(5999)
  await new AppUpdater().AppUpdateInfo()
  expect(openPage).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(openPage).toHaveBeenCalledOnce()
  expect(newVersion.value?.currentVersion).toBe('2.0.0')
  expect(fetchVersionInfo).toHaveBeenCalledOnce()

  // in a browser, which cannot install it, the same version is not offered again
  await new AppUpdater().AppUpdateInfo()
  await vi.advanceTimersByTimeAsync(6000)
  expect(openPage).toHaveBeenCalledOnce()
})

it.each([
  [{ needUpdate: 0 }],
  [{ needUpdate: '1' }],
  [{ downLoadUrl: '' }],
  [{ downLoadUrl: undefined }],
  [{ downLoadUrl: 'http://a.example/app.apk' }],
  [{ downLoadUrl: 'javascript:alert(1)' }],
])('takes %o for no update', async change => {
  answer(change)
  await new AppUpdater().AppUpdateInfo()
  await vi.advanceTimersByTimeAsync(7000)
  expect(openPage).not.toHaveBeenCalled()
})

it('asks again after a question that failed, and never for nobody', async () => {
  vi.mocked(fetchVersionInfo).mockRejectedValueOnce(new Error('offline'))
  await new AppUpdater().AppUpdateInfo()
  answer({})
  await new AppUpdater().AppUpdateInfo()
  await vi.advanceTimersByTimeAsync(6000)
  expect(openPage).toHaveBeenCalledOnce()

  vi.mocked(getAccessToken).mockReturnValueOnce('')
  await new AppUpdater().AppUpdateInfo()
  expect(fetchVersionInfo).toHaveBeenCalledTimes(2)
})
