import { t } from '@/locale'

/** Says yes or no where the backend does, and nothing else. */
export const flag = (value: unknown) => ({ 1: t('spareParts.shi'), 0: t('spareParts.fou') })[String(value)]
