import { t } from '@/locale'

/** Names goods for a question about them, such as "前大灯总成 × 2、后视镜 × 1". */
export const goodsText = (goods: (readonly [name: unknown, quantity?: unknown])[]) =>
  goods
    .map(([name, quantity]) => `${String(name ?? '')} × ${Number(quantity ?? 1)}`)
    .slice(0, 3)
    .concat(goods.length > 3 ? '…' : [])
    .join(t('app.listComma'))
