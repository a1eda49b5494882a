import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { dayName, formatBookingTime } from './appointment'

it.each([
  [{ bookingDate: '2026-03-01', bookingTimeRange: '上午', bookingStartTime: '09:00' }, '2026-03-01 上午'],
  [
    { bookingDate: '2026-03-01', bookingStartTime: '09:00', bookingEndTime: '11:00' },
    '2026-03-01 09:00-11:00',
  ],
  [{ bookingDate: null, bookingEndTime: '11:00' }, '11:00'],
  [{}, ''],
])('words the appointment %j', (booking, text) => expect(formatBookingTime(booking)).toBe(text))

it.each([
  ['2026-03-01', 0, 'workOrder.slot.tomorrow'],
  ['2026/2/28', 1, 'workOrder.slot.today'],
  ['2026年3月2日', 1, 'workOrder.slot.dayAfter'],
  ['2026-03-03', 2, undefined],
  ['2026-02-27', 0, undefined],
  ['周日', 1, 'workOrder.slot.tomorrow'],
])('names the day %s by its date, where that can be read', (date, place, name) =>
  expect(dayName(date, place, dayjs('2026-02-28 23:30'))).toBe(name),
)
