import type { FilterSection } from '@/components/list/filter'
import type { OrderFilter } from '@/components/ordering/orderFilter'
import { t } from '@/locale'

export interface SampleOrder {
  orderNo: string
  orderStatus: string
  createDate: string
  deliveryDate: string
  price: number
}

const statuses = ['01', '02', '05', '06']

/** The number contains the page and the position. */
export function sampleOrder(i: number): SampleOrder {
  const part = (n: number) => String(n).padStart(2, '0')
  return {
    orderNo: `SSO250314000${part(1 + Math.floor(i / 10))}${part(1 + (i % 10))}`,
    orderStatus: statuses[Math.floor(Math.random() * statuses.length)]!,
    createDate: '2020.03.22',
    deliveryDate: '2020.03.22',
    price: 3590,
  }
}

const optionsOf = (...names: string[]) => names.map(name => ({ value: name, label: t(`order.${name}`) }))

export const sampleFilterSections = (): FilterSection<OrderFilter>[] => [
  {
    key: 'orderStatus',
    title: t('order.status'),
    multiple: true,
    options: optionsOf(
      'toBeSubmitted',
      'toBeDelivered',
      'partialDelivery',
      'allDelivered',
      'completed',
      'cancelled',
    ),
  },
  {
    key: 'orderType',
    title: t('order.orderType'),
    multiple: true,
    columns: 2,
    options: optionsOf('storePartsOrder', 'storePartsOrderUrgent', 'derivativeOrder'),
  },
  {
    key: 'orderTime',
    title: t('order.orderTime'),
    type: 'period',
    months: [1, 3, 6].map((value, i) => ({
      value,
      label: t(`order.${['recentMonth', 'recentThreeMonths', 'recentSixMonths'][i]}`),
    })),
  },
]
