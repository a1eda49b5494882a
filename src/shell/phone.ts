import { toast } from './message'
import { t } from '@/locale'

/** Opens the phone's dialler; the user decides whether to call. */
export function callPhone(number: string) {
  const digits = number.replace(/[^\d+,*]/g, '')
  if (digits) location.href = `tel:${digits}`
  else toast(t('common.noContact'))
}
