import { beforeAll, expect, test } from 'vitest'
import {
  accessoryTypeMap,
  orderStatusOptions,
  orderTypeMap,
  orderTypeOptions,
  sparePartsOrderStatus,
} from './orderStatusMaps'
import { loadTexts, setLocale } from '@/locale'

beforeAll(() => loadTexts('zh-CN'))

test('labels follow the language', async () => {
  const status = orderStatusOptions[0]!
  expect([orderTypeMap.Z003, accessoryTypeMap[2], status.label]).toEqual([
    '服务商备件订单',
    '衍生品',
    '待提交',
  ])
  await setLocale('en-US')
  expect([orderTypeMap.Z003, accessoryTypeMap[2], status.label]).toEqual([
    'Service Provider Spare Parts Order',
    'Derivatives',
    'Pending Submit',
  ])
  await setLocale('zh-CN')
})

test('a store filters by the types that it meets', () => {
  const codes = orderTypeOptions.store.map(({ value }) => value)
  expect(codes).toEqual(['Z001', 'Z002', 'X002', 'X003', 'X004', 'X005', 'Z010'])
})

test('a status is known by its two-digit code, and an unknown one shows itself', () => {
  expect(sparePartsOrderStatus(10)).toEqual({ text: '审核中', tone: 'moving' })
  expect(sparePartsOrderStatus(1)).toEqual({ text: '1' })
  expect(orderTypeMap.Z999).toBeUndefined()
})
