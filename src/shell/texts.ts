import { locale } from '@/locale'

/** The texts of src/shell. They are bundled with the code, so that they never wait for the catalogue. */
const texts = {
  scanHint: ['将二维码或条形码放入框内', 'Place the QR code or barcode inside the frame'],
  typeCode: ['手动输入', 'Type'],
  codePlaceholder: ['请输入二维码或条形码内容', 'Enter the code'],
  backToCamera: ['继续扫码', 'Scan'],
  fromPicture: ['选择图片', 'Picture'],
  torch: ['手电筒', 'Torch'],
  noCodeInPicture: ['图片中未识别到二维码或条形码', 'No code was found in the picture'],
  cameraRefused: [
    '没有相机权限，请手动输入，或在系统设置中允许使用相机',
    'The camera may not be used. Type the code, or allow the camera in the phone’s settings',
  ],
  cameraMissing: ['未找到可用的相机，请手动输入', 'No camera was found. Type the code'],
  cameraBusy: [
    '相机无法打开，可能正被其他应用占用',
    'The camera cannot be opened; another app may be using it',
  ],
  cameraInsecure: [
    '当前页面不是安全连接，无法使用相机，请手动输入',
    'Without a secure connection the camera cannot be used. Type the code',
  ],
  readerMissing: [
    '扫码组件加载失败，请检查网络或手动输入',
    'The code reader could not be loaded. Type the code',
  ],
  takePhoto: ['拍照', 'Take a photo'],
  recordVideo: ['拍摄视频', 'Record a video'],
  fromAlbum: ['从相册选择', 'Choose from the album'],
  chooseFile: ['选择文件', 'Choose a file'],
  microphoneRefused: [
    '没有麦克风权限，请在系统设置中允许使用麦克风',
    'Allow the use of the microphone in the phone’s settings',
  ],
  microphoneMissing: [
    '麦克风无法使用，可能正被其他应用占用',
    'No microphone can be used; another app may have it',
  ],
  microphoneInsecure: [
    '当前页面不是安全连接，无法使用麦克风',
    'Without a secure connection the microphone cannot be used',
  ],
  encoderMissing: [
    '录音组件加载失败，请检查网络后重试',
    'The recorder could not be loaded. Check the network',
  ],
  tooMany: ['最多可选择{count}个', 'No more than {count} can be chosen'],
  cannotPlay: ['视频无法播放', 'The video cannot be played'],
  openOutside: ['在浏览器中打开', 'Open in the browser'],
  wait: ['请稍候', 'Please wait'],
  saveFailed: ['保存失败，请重试', 'Saving failed, please try again'],
  locationRefused: [
    '没有定位权限，请在系统设置中允许使用位置信息',
    'Allow the use of your location in the phone’s settings',
  ],
  locationOff: [
    '无法获取位置，请打开手机定位服务',
    'No location available. Switch on the phone’s location service',
  ],
  locationInsecure: [
    '当前页面不是安全连接，无法获取位置',
    'Without a secure connection your location cannot be used',
  ],
  locationSlow: ['定位超时，请到开阔处重试', 'Finding the location took too long. Try again in the open'],
}

export function phoneText(key: keyof typeof texts, values: Record<string, string | number> = {}) {
  const text = texts[key][locale.value === 'zh-CN' ? 0 : 1]!
  return text.replace(/\{(\w+)\}/g, (_, name: string) => String(values[name]))
}
