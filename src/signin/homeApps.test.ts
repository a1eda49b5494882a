import { expect, test } from 'vitest'
import { appsIn, filterMenusByConfig } from './homeApps'
import type { MenuRoute } from './menus'

const route = (code: unknown, name: string) => ({ code, name, path: `/${name}`, alias: '' }) as MenuRoute
const app = (code: unknown, name: string) => ({ code, name, path: '/old', hasRedLine: true }) as never

test('apps keep their order, take the menu’s present names, and go with the right to open them', () => {
  const routes = [route('12', '库存'), route('orders', '我的订单')]
  const apps = [app('orders', '订单'), app('gone', '已停用'), app(12, '旧库存')]
  expect(filterMenusByConfig(apps, routes)).toEqual([
    { code: 'orders', name: '我的订单', path: '/我的订单', alias: '', hasRedLine: true },
    { code: 12, name: '库存', path: '/库存', alias: '', hasRedLine: true },
  ])
})

test.each([[undefined], [''], ['not json'], ['null'], ['{"fixedApps":{}}']])(
  'a stored text of %j holds no apps',
  text => expect(appsIn(text)).toEqual([]),
)
