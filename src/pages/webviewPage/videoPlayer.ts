import { ref } from 'vue'
import { previewVideo } from '@/shell/media'

/** Returns a function that plays a video and resolves when the player is visible. A second video replaces the first. */
export function createVideoPlayer() {
  const playing = ref('')
  let shown: Promise<void> | undefined
  return (url: string) => {
    playing.value = url
    return (shown ??= new Promise<void>((onShown, failed) => {
      void previewVideo(playing, { closeAtEnd: true, onShown })
        .catch(failed)
        .finally(() => (shown = undefined))
    }))
  }
}
