import { toastError } from '../message'
import { phoneText } from '../texts'
import type { Job } from './mp3.worker'
import workletUrl from './samples.worklet.js?url&no-inline'

export interface Microphone {
  /** Turns the microphone off and returns the recording as an mp3. */
  finish(): Promise<Blob>
  release(): void
}

const job: Job = {
  // loaded by its address, not imported: the encoder is under the LGPL and has to stay an unchanged file of its own
  library: new URL('../../../node_modules/@breezystack/lamejs/dist/lamejs.js', import.meta.url).href,
  sampleRate: 44_100,
  kbps: 192,
}

/**
 * Resolves when it records. On failure it shows a message and throws an error with the same text. `onLost` is called if
 * the phone takes the microphone away.
 */
export async function openMicrophone(onLost: () => void): Promise<Microphone> {
  if (!navigator.mediaDevices) throw told('microphoneInsecure')
  const stream = await navigator.mediaDevices.getUserMedia({ audio: true }).catch((error: Error) => {
    throw told(error.name === 'NotAllowedError' ? 'microphoneRefused' : 'microphoneMissing')
  })
  const switchOff = () => stream.getTracks().forEach(track => track.stop())
  let context: AudioContext | undefined
  let encoder: Worker | undefined
  function release() {
    switchOff()
    encoder?.terminate()
    void context?.close()
    context = undefined
  }

  try {
    context = new AudioContext({ sampleRate: job.sampleRate })
    const worker = (encoder = new Worker(new URL('./mp3.worker.ts', import.meta.url), { type: 'module' }))
    const { port1, port2 } = new MessageChannel()
    worker.postMessage(job, [port1])
    await Promise.all([answerOf(worker), context.audioWorklet.addModule(workletUrl)])
    const mono = { numberOfOutputs: 0, channelCount: 1, channelCountMode: 'explicit' } as const
    const samples = new AudioWorkletNode(context, 'samples', mono)
    samples.port.postMessage('start', [port2])
    context.createMediaStreamSource(stream).connect(samples)
    stream.getTracks()[0]!.onended = onLost
    const finish = () => {
      switchOff()
      samples.port.postMessage('end')
      return answerOf<Blob>(worker)
    }
    return { finish, release }
  } catch {
    release()
    throw told('encoderMissing')
  }
}

const answerOf = <Answer>(worker: Worker) =>
  new Promise<Answer>((resolve, reject) => {
    const failed = () => reject(new Error(phoneText('encoderMissing')))
    worker.onmessage = ({ data }) => (data === 'failed' ? failed() : resolve(data))
    worker.onerror = failed
  })

function told(problem: Parameters<typeof phoneText>[0]) {
  toastError(phoneText(problem))
  return new Error(phoneText(problem))
}
