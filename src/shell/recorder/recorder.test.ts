import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createRecorder } from '.'
import { openMicrophone } from './microphone'

vi.mock('./microphone', () => ({ openMicrophone: vi.fn() }))

const microphone = { finish: vi.fn(), release: vi.fn() }
let recorder: ReturnType<typeof createRecorder>

beforeEach(() => {
  vi.useFakeTimers()
  vi.resetAllMocks()
  microphone.finish.mockResolvedValue(new Blob(['sound']))
  vi.mocked(openMicrophone).mockResolvedValue(microphone)
  recorder = createRecorder()
})
afterEach(() => void vi.useRealTimers())

async function record(time: number) {
  await recorder.startRecording()
  await vi.advanceTimersByTimeAsync(time)
}

test('a stop gives the recording once and releases the microphone, and its limit does not cut the next', async () => {
  await expect(recorder.stopRecording()).rejects.toThrow('录音未开始')
  await record(5000)
  await expect(recorder.startRecording()).rejects.toThrow('录音已在进行中')
  const first = recorder.stopRecording()
  await expect(recorder.stopRecording()).rejects.toThrow('录音未开始')
  expect(await first).toMatchObject({ duration: 5000, file: { size: 5 } })
  expect(microphone.release).toHaveBeenCalledOnce()

  await record(58_000)
  expect((await recorder.stopRecording()).duration).toBe(58_000)
})

test('a recording that reaches its limit goes to the next stop, unless a new one starts', async () => {
  await record(70_000)
  expect(microphone.release).toHaveBeenCalledOnce()
  expect((await recorder.stopRecording()).duration).toBe(60_000)
  await expect(recorder.stopRecording()).rejects.toThrow('录音未开始')

  await record(70_000)
  await record(1000)
  expect((await recorder.stopRecording()).duration).toBe(1000)
})

test('a stop that is not confirmed fails after three seconds, and leaves the recorder free', async () => {
  microphone.finish.mockReturnValueOnce(new Promise(() => undefined))
  await record(1000)
  const stop = recorder.stopRecording().catch((error: Error) => error.message)
  await vi.advanceTimersByTimeAsync(3000)
  expect(await stop).toBe('录音停止超时')
  expect(microphone.release).toHaveBeenCalledOnce()
  await record(2000)
  expect((await recorder.stopRecording()).duration).toBe(2000)
})

test.each(['stopRecording', 'release'] as const)(
  'a start that waits for permission counts as running, and after %s the microphone does not stay on',
  async ending => {
    let allow!: () => void
    vi.mocked(openMicrophone).mockReturnValueOnce(new Promise(resolve => (allow = () => resolve(microphone))))
    const start = recorder.startRecording()
    await expect(recorder.startRecording()).rejects.toThrow('录音已在进行中')
    await recorder[ending]()?.catch(() => undefined)
    allow()
    await expect(start).rejects.toThrow('录音未开始')
    expect(microphone.release).toHaveBeenCalledOnce()
  },
)

test('after a refused microphone the next start works', async () => {
  vi.mocked(openMicrophone).mockRejectedValueOnce(new Error('refused'))
  await expect(recorder.startRecording()).rejects.toThrow('refused')
  await record(1000)
  expect((await recorder.stopRecording()).duration).toBe(1000)
})
