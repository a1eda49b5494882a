import { platformEntry } from '../../src/utils/storePlatform'

const onPlatform = (path: string) => new URL(path, platformEntry()).href
const picture = onPlatform('/api/sample/picture.svg')
const slides = onPlatform('/api/sample/slides.pptx')

export const uploadOf = (file: unknown) => ({
  url: onPlatform('/api/file/video?fileType=audio'),
  method: 'POST',
  file,
  name: '0',
  // only accepted by the sample backend's stand-in
  headers: { token: 'sample-token' },
  formData: {},
})

/** The temporary path of the last sound that was chosen or recorded. */
export const last = { sound: '' }

type Button = [id: string, label: string, action: string, params?: object | (() => object)]

// prettier-ignore
export const buttons: Button[] = [
  ['btnGetStoreUserInfo', '获取用户信息（通过）', 'getStoreUserInfo'],
  ['btnTakePhoto', '拍照（通过）', 'takePhoto'],
  ['btnChooseImage', '选图（通过）', 'chooseImage'],
  ['btnRecordVideo', '录制小视频，直接打开录制；临时加入上传，storage: 类型（通过）（通过）', 'recordVideo'],
  ['btnRecordVideo1', '录制小视频，直接打开录制；临时加入打开视频（通过）', 'recordVideo', { maxDuration: 20, openMedia: 1 }],
  ['btnGetMedia', '选择本地视频,可设定时长；临时加入上传，file: 类型（通过）', 'getMedia', { maxDuration: 20 }],
  ['btnGetMedia1', '选择本地视频,可设定时长；临时加入打开视频（通过）', 'getMedia', { maxDuration: 20, openMedia: 1 }],
  ['btnOpenMedia', '直接打开视频（通过）', 'playVideo', { url: onPlatform('/api/sample/video.webm') }],
  ['btnGetAudio', '选择本地音频（通过）', 'getAudio'],
  ['btnRecordAudio', '录音功能开启，没数据返回（通过）', 'recordAudio'],
  ['btnRecordAudioStop', '录音功能关闭，有数据返回；临时加入上传，/storage 类型（通过）', 'recordAudioStop'],
  ['btnRecordAudioStop1', '录音功能关闭，有数据返回；临时加入播放录音（通过）', 'recordAudioStop', { openMedia: 1 }],
  ['btnOpenAudio', '直接播放录音（通过）', 'playAudio', { url: onPlatform('/api/sample/sound.wav') }],
  ['btnNav2NewUrl', '打开百度搜索，可以设定显示返回栏（通过）', 'nav2NewUrl', { url: 'https://www.baidu.com/', showTitleBar: true }],
  ['btnExitWebview', '退出内嵌窗口（通过）', 'exitWebview'],
  // an empty path would make this a plain request; this one fails as an upload
  ['btnUpload', '直接上传（通过）', 'directUpload', () => uploadOf(last.sound || 'no sound yet')],
  ['btnSaveMedia', '下载网络上的图片/视频到手机端（通过）', 'saveMedia', { url: picture }],
  ['btnDownloadFile', '下载网络上的文件到手机端 （通过）', 'downloadFile', { url: slides }],
  ['btnOpenPPT', '下载并且打开网络上的PPT课件（通过）', 'openPPT', { url: slides }],
  ['btnGetLocation', '单次定位（通过）', 'getLocation'],
  ['btnScanCode', '扫一扫（通过）', 'scanCode'],
  ['btnShowMsg', '消息提醒（通过）', 'showMessage', { message: '这是消息提醒' }],
  ['btnShowDataUsage', '流量提醒（通过）', 'showDataUsage'],
  ['btnGetNetworkStatus', '获取网络状态（通过）', 'getNetworkStatus'],
  ['btnShare', '分享功能（通过）', 'share',
    { scene: 'WXSceneSession', type: 0, href: platformEntry(), title: '分享标题', summary: '分享摘要', imageUrl: picture }],
]
