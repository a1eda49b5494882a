import { ref } from 'vue'
import { previewVideo } from '@/shell/media'

/** Gives a function that resolves as soon as the player is shown. A second video takes the place of the first. */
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
