import { openMicrophone, type Microphone } from './microphone'

interface Recording {
  file: File
  /** In milliseconds. */
  duration: number
}

/** A recording, from the question for permission until its file is finished. */
interface Take {
  microphone?: Microphone
  began?: number
  limit?: ReturnType<typeof setTimeout>
  ending?: boolean
}

const longest = 60_000
const stopTime = 3000

/**
 * Records one sound at a time. The error messages are always Chinese, because the store-operations platform compares
 * them.
 */
export function createRecorder() {
  let take: Take | undefined
  /** A recording that ended at its time limit, kept until the page stops it. */
  let unclaimed: Promise<Recording> | undefined

  async function startRecording() {
    if (take) throw new Error('录音已在进行中')
    const mine: Take = (take = {})
    unclaimed = undefined
    const endByItself = () => {
      if (take !== mine || mine.ending) return
      unclaimed = end(mine)
      unclaimed.catch(() => undefined)
    }
    try {
      mine.microphone = await openMicrophone(endByItself)
      // stopped or closed while the user was asked for permission
      if (take !== mine) throw new Error('录音未开始')
    } catch (error) {
      drop(mine)
      throw error
    }
    mine.began = Date.now()
    mine.limit = setTimeout(endByItself, longest)
  }

  async function stopRecording(): Promise<Recording> {
    const recording = unclaimed ?? (take?.microphone && !take.ending ? end(take) : undefined)
    unclaimed = undefined
    if (recording) return recording
    if (take && !take.ending) drop(take)
    throw new Error('录音未开始')
  }

  async function end(ended: Take): Promise<Recording> {
    ended.ending = true
    const duration = Date.now() - ended.began!
    clearTimeout(ended.limit)
    const late = new Promise<never>((_, reject) => {
      ended.limit = setTimeout(() => reject(new Error('录音停止超时')), stopTime)
    })
    try {
      const sound = await Promise.race([ended.microphone!.finish(), late])
      return { file: new File([sound], `${ended.began}.mp3`, { type: sound.type }), duration }
    } finally {
      drop(ended)
    }
  }

  function drop(dropped: Take) {
    clearTimeout(dropped.limit)
    dropped.microphone?.release()
    if (take === dropped) take = undefined
  }

  function release() {
    unclaimed = undefined
    if (take) drop(take)
  }

  return { startRecording, stopRecording, release }
}
