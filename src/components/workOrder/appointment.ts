import dayjs from 'dayjs'
import type { Booking } from '@/api/aftersaleWorkOrder'
import type { AppointmentSlot } from '@/api/aftersaleWorkOrderSupport'

export interface Appointment {
  date: string
  time: AppointmentSlot
}

/** The fields of an order for its appointment. */
export const bookingFields = ({ date, time }: Appointment) => ({
  bookingDate: date,
  bookingStartTime: time.startTime,
  bookingEndTime: time.endTime,
  capacityCode: time.capacityCode,
  timeSpanCategory: time.timeSpanCategory,
})

/** What an order shows of its appointment. */
export const bookedAt = ({ date, time }: Appointment) => ({
  bookingDate: date,
  bookingStartTime: time.startTime,
})

export function formatBookingTime({
  bookingDate,
  bookingTimeRange,
  bookingStartTime,
  bookingEndTime,
}: Booking) {
  const range = bookingTimeRange || [bookingStartTime, bookingEndTime].filter(Boolean).join('-')
  return [bookingDate, range].filter(Boolean).join(' ')
}

const dayNames = ['workOrder.slot.today', 'workOrder.slot.tomorrow', 'workOrder.slot.dayAfter']

/** The key of a day's name, such as "today". If the date is invalid, the position among the days decides. */
export function dayName(date: string, place: number, today = dayjs()): string | undefined {
  const isReadable = /^\d{4}\D\d\d?\D\d/.test(date)
  const day = isReadable && dayjs(date.match(/\d+/g)!.slice(0, 3).join('-'))
  return dayNames[day ? day.diff(today.startOf('day'), 'day') : place]
}
