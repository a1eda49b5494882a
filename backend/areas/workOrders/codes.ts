import { dictionaries } from '../../world/dictionaries'

export const labelIn = (dictionary: string, code?: string | null) =>
  dictionaries.get(dictionary)?.find(({ dictKey }) => dictKey === code)?.dictValue ?? ''

export const faultTypes = [
  '无法启动',
  '续航明显下降',
  '无法充电',
  '刹车异响',
  '轮胎漏气',
  '灯光不亮',
  '仪表显示异常',
  '电机异响',
].map((faultName, i) => ({ faultCode: `F0${i + 1}`, faultName }))

/** The service modes by service type. Other types are only possible in the store. */
const modes: Record<string, string[]> = { 1: ['2', '1', '3'], 2: ['1', '3'], 3: ['2', '1'] }

export const modesOf = (serviceType?: string | null) =>
  (modes[serviceType ?? ''] ?? ['2']).map(code => ({
    serviceModeCode: code,
    serviceModeName: labelIn('service_mode', code),
    // a towing can be booked even if all slots are full
    allowAppointWhenFull: code === '3',
  }))

export const cancelReasons = [
  { cancelCode: 'C01', cancelReasonName: '用户已自行解决', needComment: 0 },
  { cancelCode: 'C02', cancelReasonName: '用户来电取消', needComment: 0 },
  { cancelCode: 'C03', cancelReasonName: '联系不上用户', needComment: 0 },
  { cancelCode: 'C04', cancelReasonName: '重复建单', needComment: 0 },
  { cancelCode: 'C99', cancelReasonName: '其他原因', needComment: 1 },
]
