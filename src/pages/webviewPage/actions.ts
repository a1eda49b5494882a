/**
 * The phone's services for hosted pages. Whatever goes back to the platform is Chinese in every language, since it
 * compares some of it.
 */
import { directUpload, download } from './bridgeRequest'
import { BridgeError, messageOf, param, requiredText, type Actions, type Params } from './protocol'
import { fileToBase64, tempFiles } from './tempFiles'
import { createVideoPlayer } from './videoPlayer'
import { t } from '@/locale'
import { openFile, saveFile } from '@/shell/files'
import { freshTap } from '@/shell/freshTap'
import { getLocation } from '@/shell/location'
import { chooseFiles, chooseImages, chooseVideo, compressImage, videoDuration } from '@/shell/media'
import { alert, toast, toastError } from '@/shell/message'
import { openPage } from '@/shell/pages'
import { createRecorder } from '@/shell/recorder'
import { scanCodeWithHint } from '@/shell/scanner'
import { shareLink } from '@/shell/share'
import { playSound } from '@/shell/sound'
import { networkType, webAddress } from '@/shell/system'
import { useUserStore } from '@/signin/user'
import { aesEncrypt } from '@/utils/aesEncrypt'

interface BridgePage {
  /** Aborted when the page closes. */
  closed: AbortSignal
  close(): void
}

const done = { success: true }

function checked(url: string): string {
  const address = webAddress(url)
  if (address) return address
  toastError(t('app.openFailed'))
  throw new Error('url not allowed')
}

const failWith = (prefix: string) => (error: unknown) => {
  throw new BridgeError(prefix + messageOf(error))
}

async function save(file: File) {
  await saveFile(file, file.name)
  return file
}

export function createActions({ closed, close }: BridgePage): Actions {
  const user = useUserStore()
  const showVideo = createVideoPlayer()
  const recorder = createRecorder()
  closed.addEventListener('abort', recorder.release)

  const playable = (url: string) => tempFiles.addressOf(url) ?? checked(url)

  async function videoFrom(source: 'camera' | undefined, params: Params) {
    const seconds = param(params, 'maxDuration', 'number') || 60
    const file = await chooseVideo({ source }).catch(() => undefined)
    // a file chooser cannot limit the length; rounded down, because a camera that shows "0:20" may record slightly more
    const tooLong = file && Math.floor((await videoDuration(file)) ?? 0) > seconds
    if (tooLong) toast(t('bridge.videoTooLong', { seconds }))
    return file && !tooLong ? tempFiles.add(file) : '选择视频失败'
  }

  return {
    async takePhoto() {
      const [photo] = await chooseImages({ count: 1, source: 'camera' })
      return { base64: await fileToBase64(photo!), tempFilePath: tempFiles.add(photo!) }
    },
    async chooseImage() {
      const pictures: File[] = []
      // one after the other, because nine large photos at once would exceed a phone's memory
      for (const chosen of await chooseImages({ count: 9 })) pictures.push(await compressImage(chosen))
      return {
        base64List: await Promise.all(pictures.map(fileToBase64)),
        tempFilePaths: pictures.map(tempFiles.add),
      }
    },
    getMedia: params => videoFrom(undefined, params),
    recordVideo: params => videoFrom('camera', params),
    async playVideo(params) {
      await showVideo(playable(requiredText(params, 'url')))
      return done
    },

    getAudio: () =>
      chooseFiles({ count: 1, accept: 'audio/*' }).then(
        ([sound]) => tempFiles.add(sound!),
        () => '选择音频失败',
      ),
    async recordAudio() {
      await recorder.startRecording().catch(failWith('录音开始失败: '))
      return { ...done, message: '录音已开始' }
    },
    async recordAudioStop() {
      const { file, duration } = await recorder.stopRecording().catch(failWith('录音停止失败: '))
      if (!file.size) throw new BridgeError('录音停止失败: 录音停止失败，未获取到录音文件')
      const path = tempFiles.add(file)
      toast(t('bridge.recorded'), { kind: 'success', duration: 2000 })
      return { ...done, tempFilePath: path, absolutePath: path, duration, fileSize: file.size }
    },
    playAudio(params) {
      const url = playable(requiredText(params, 'url', '缺少 tempFilePath 参数'))
      playSound(url, closed).catch(error => console.warn(`录音播放失败: ${messageOf(error)}`))
      return { ...done, message: '录音播放已开始' }
    },

    directUpload,
    async saveMedia(params) {
      await save(await download(requiredText(params, 'url')))
      return done
    },
    downloadFile: async params => ({
      savedFilePath: tempFiles.add(await save(await download(requiredText(params, 'url')))),
    }),
    async openPPT(params) {
      const url = requiredText(params, 'url')
      const file = tempFiles.get(url)
      // as a download: opened in a tab, an unknown file could run scripts with the rights of the app
      if (file) return save(file).then(() => done)
      await openFile(checked(url))
      return done
    },
    chooseAttachment() {
      chooseFiles({ count: 1 }).then(
        ([file]) => toast(t('bridge.fileChosen', { name: file!.name })),
        () => toast(t('bridge.noFileChosen')),
      )
    },

    scanCode: async () => ({ result: await scanCodeWithHint() }),
    getNetworkStatus: () => ({ networkType: networkType() }),
    getLocation: () => getLocation(),
    async share(params) {
      if (!params.scene || params.type == null) throw new BridgeError('缺少分享参数')
      const [href, imageUrl, title, text] = ['href', 'imageUrl', 'title', 'summary'].map(name =>
        param(params, name, 'text'),
      )
      const url = href ? checked(href) : webAddress(imageUrl ?? '')
      await freshTap(t('bridge.share'))
      if (!(await shareLink({ url, title, text }))) throw new Error('not shared')
      return done
    },
    showMessage(params) {
      toast(requiredText(params, 'message'))
      return done
    },
    showDataUsage() {
      void alert(t('bridge.dataUsage.text'), t('bridge.dataUsage.title'))
      return done
    },

    nav2NewUrl(params) {
      const url = checked(requiredText(params, 'url'))
      void openPage('/pages/webviewPage/index', { url, showTitleBar: params.showTitleBar === true })
    },
    exitWebview() {
      // after the reply has been sent
      setTimeout(close)
      return done
    },
    getStoreUserInfo: () => aesEncrypt(JSON.stringify(user.userInfo)),
  }
}
