import { onBeforeUnmount, ref, type Ref } from 'vue'
import { onHide, onShow } from './page'

/**
 * Why the camera does not work: no permission, no camera, in use by another app, or the app was loaded without https.
 */
type CameraProblem = 'cameraRefused' | 'cameraMissing' | 'cameraBusy' | 'cameraInsecure'

const problems: Record<string, CameraProblem> = {
  NotAllowedError: 'cameraRefused',
  NotFoundError: 'cameraMissing',
  OverconstrainedError: 'cameraMissing',
  TypeError: 'cameraInsecure',
}

/** Shows the camera in a video element. Turns it off while the app is in the background. */
export function useCamera(video: Ref<HTMLVideoElement | null>) {
  const running = ref(false)
  const problem = ref<CameraProblem>()
  const hasTorch = ref(false)
  const torch = ref(false)
  let stream: MediaStream | undefined
  let wanted = false

  async function start() {
    wanted = true
    problem.value = undefined
    try {
      const opened = await navigator.mediaDevices.getUserMedia({
        // a long code on a small label needs a high resolution
        video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
      })
      release()
      stream = opened
      if (!wanted || !video.value) return release()
      video.value.srcObject = stream
      await video.value.play()
      hasTorch.value = 'torch' in (stream.getVideoTracks()[0]!.getCapabilities?.() ?? {})
      running.value = true
    } catch (error) {
      if (!wanted) return
      release()
      problem.value = problems[(error as Error).name] ?? 'cameraBusy'
    }
  }

  function stop() {
    wanted = false
    release()
  }

  function release() {
    stream?.getTracks().forEach(track => track.stop())
    stream = undefined
    running.value = torch.value = false
  }

  async function switchTorch() {
    const constraint = { torch: !torch.value } as MediaTrackConstraintSet
    await stream?.getVideoTracks()[0]?.applyConstraints({ advanced: [constraint] })
    torch.value = !torch.value
  }

  onShow(start)
  onHide(stop)
  onBeforeUnmount(stop)
  return { running, problem, hasTorch, torch, switchTorch }
}

const canvas = document.createElement('canvas')

/** The part of the video inside the frame, with a small margin. */
export function cutOut(video: HTMLVideoElement, frame: HTMLElement): ImageData {
  const screen = video.getBoundingClientRect()
  const wanted = frame.getBoundingClientRect()
  const scale = Math.max(screen.width / video.videoWidth, screen.height / video.videoHeight)
  // a code that fills the frame can only be read with its white margin
  const margin = wanted.width * 0.08
  const width = Math.round((wanted.width + 2 * margin) / scale)
  const height = Math.round((wanted.height + 2 * margin) / scale)
  const left = (video.videoWidth - screen.width / scale) / 2 + (wanted.left - screen.left - margin) / scale
  const top = (video.videoHeight - screen.height / scale) / 2 + (wanted.top - screen.top - margin) / scale
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.drawImage(video, left, top, width, height, 0, 0, width, height)
  return context.getImageData(0, 0, width, height)
}
