import { t } from '@/locale'
import { withRows, type Offer } from '@/utils/late'

/** The dictionaries' Chinese labels that have a translation in the catalogue. */
const known: Record<'resourceType' | 'cooperationStatus', Record<string, string>> = {
  resourceType: {
    经销商: 'dealer',
    代理商: 'agent',
    分销商: 'distributor',
    零售商: 'retailer',
    合作伙伴: 'partner',
    供应商: 'supplier',
  },
  cooperationStatus: {
    未转化: 'notConverted',
    合作进行中: 'inProgress',
    合作成功: 'success',
    不合格: 'unqualified',
    退出合作: 'exitCooperation',
    黑名单客户: 'blacklist',
  },
}

/** The filter's chips in the current language, even if the backend's dictionary has only Chinese labels. */
export const translatedChips = (
  namespace: keyof typeof known,
  options: Offer<{ value: string; label: string }>,
) =>
  withRows(options, rows =>
    rows.map(({ value, label }) => {
      const key = known[namespace][label]
      return { value, label: key ? t(`${namespace}.${key}`) : label }
    }),
  )
