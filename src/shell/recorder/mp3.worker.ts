/** Encodes during the recording: afterwards, a minute of sound would take a phone many seconds. */
export interface Job {
  /** The address of the encoder's file. */
  library: string
  sampleRate: number
  kbps: number
}

/** Replies 'ready' or 'failed'. After the last samples, marked by null, it replies with the mp3. */
self.onmessage = async ({ data: job, ports: [port] }: MessageEvent<Job>) => {
  const lame: typeof import('@breezystack/lamejs') | undefined = await import(
    /* @vite-ignore */ job.library
  ).catch(() => undefined)
  if (!lame) return self.postMessage('failed')
  const encoder = new lame.Mp3Encoder(1, job.sampleRate, job.kbps)
  const parts: Uint8Array<ArrayBuffer>[] = []
  port!.onmessage = ({ data: samples }: MessageEvent<Float32Array | null>) => {
    const bytes = samples ? encoder.encodeBuffer(Int16Array.from(samples, toWhole)) : encoder.flush()
    if (bytes.length) parts.push(new Uint8Array(bytes))
    if (!samples) self.postMessage(new Blob(parts, { type: 'audio/mpeg' }))
  }
  self.postMessage('ready')
}

const toWhole = (sample: number) => Math.max(-1, Math.min(1, sample)) * 0x7fff
