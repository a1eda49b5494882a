import { t } from '@/locale'
import type { StatusTone } from '@/utils/statusTones'

export const abnormalListPath = '/pages/daily-management/abnormal-ops-reports/index'
export const abnormalFormPath = '/pages/daily-management/abnormal-ops-reports/detail/index'

/** The names of the texts, for the codes from 1. Some names mislead: the text of "approving" is "approved". */
const names = {
  status: ['saved', 'pending', 'approving', 'rejected', 'invalid'],
  abnormalTypeObj: ['temporaryClosure', 'shopRectification'],
  serviceRangeObj: ['experienceShop', 'serviceStore', 'carRental', 'usedCar'],
}

export const optionsOf = (table: keyof typeof names) =>
  names[table].map((name, i) => ({ value: i + 1, label: t(`abnormalOpsReports.list.${table}.${name}`) }))

export const nameOf = (table: keyof typeof names, code: unknown) => optionsOf(table)[Number(code) - 1]?.label

export const statusTones: Record<string, StatusTone> = { 1: 'waiting', 2: 'moving', 3: 'done', 4: 'refused' }
