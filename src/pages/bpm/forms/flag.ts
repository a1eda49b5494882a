import { t } from '@/locale'

/** "Yes" for 1 and "no" for 0; undefined for other values. */
export const flag = (value: unknown) => ({ 1: t('spareParts.shi'), 0: t('spareParts.fou') })[String(value)]
