import dayjs from 'dayjs'
import { beforeAll, expect, test } from 'vitest'
import { approverFault, firstFault, payloadOf, timeLimits } from './rules'
import { loadTexts } from '@/locale'
import english from '@/locale/en-US/preSalesProblemReporting.json'
import chinese from '@/locale/zh-CN/preSalesProblemReporting.json'

beforeAll(() => loadTexts('zh-CN'))

const now = dayjs('2025-03-01 15:00:00')
const signed = (hours: number) => ({ signDate: now.subtract(hours, 'hour').format('YYYY-MM-DD HH:mm:ss') })
const { transportAppearance, lackWrongParts } = chinese.detail.pc.fallback
const report = {
  vin: 'V',
  sn: 'S',
  projectName: 'L7',
  partName: '灯',
  partCode: 'P',
  reporterName: '王',
  ...signed(1),
  problemType: '车辆功能故障类',
  problemDesc: '不亮',
  additionalPartNum: '1',
  linkMan: '王',
  registeredPhone: '138-0000-0004',
  mailingAddress: '文三路',
  attachments: [{ fileName: 'a', fileUrl: '/a' }],
}

test.each([
  [{ ...signed(9000) }, undefined],
  [{ signDate: '', vin: '' }, '请确认车辆签收'],
  [{ signDate: 'soon' }, '请确认车辆签收'],
  [signed(-1), '请确认车辆签收'],
  [{ problemType: transportAppearance, ...signed(47) }, undefined],
  [{ problemType: transportAppearance, ...signed(48), partName: '' }, '超出处理时效'],
  [{ problemType: lackWrongParts, ...signed(719) }, undefined],
  [{ problemType: lackWrongParts, ...signed(720) }, '超出处理时效'],
  [{ problemDesc: ' ', linkMan: '' }, '请填写：问题描述'],
  [{ registeredPhone: '1380000000', mailingAddress: '' }, '请填写正确的联系电话'],
  [{ attachments: [] }, '请上传附件'],
])('a new report with %o: %s', (change, words) => {
  expect(firstFault({ ...report, ...change }, true, now)?.message).toEqual(
    words && expect.stringContaining(words),
  )
})

test('a draft is not held to the time limit', () => {
  expect(
    firstFault({ ...report, problemType: transportAppearance, ...signed(49) }, false, now),
  ).toBeUndefined()
})

test('the limits know their categories in both languages of the catalogue', () => {
  for (const { fallback } of [chinese.detail.pc, english.detail.pc])
    expect([fallback.transportAppearance, fallback.lackWrongParts].map(name => timeLimits.get(name))).toEqual(
      [48, 720],
    )
})

test.each([
  [{ finalDisposalPlan: '补发' }, 'factoryDisposalPlan'],
  [{ factoryDisposalPlan: '属实', needAssist: 0 }, 'finalDisposalPlan'],
  [{ factoryDisposalPlan: '属实', needAssist: '1' }, undefined],
])('an approver with %o lacks %s', (plans, field) => {
  expect(approverFault(plans)?.field).toBe(field)
})

test('what was emptied goes out empty, and what was never filled in does not go out', () => {
  const loaded = { id: '7', linkMan: '王', needAssist: '1', attachList: [{ filePath: '/old' }] }
  expect(payloadOf({ ...loaded, linkMan: '', mailingAddress: '', attachments: [] }, loaded)).toStrictEqual({
    id: '7',
    linkMan: '',
    needAssist: 1,
    isSystemProcessing: null,
    attachList: [],
  })
})
