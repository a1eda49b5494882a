// @vitest-environment node
import { expect, test } from 'vitest'
import { sortIntoFiles } from './areaFiles'

const parts = (area: string) => [1, 2, 3, 4, 5].map(n => `/src/components/${area}/Part${n}.vue`)

test('an area gets a file without being listed, and what another page borrows stays out of it', () => {
  const imports: Record<string, string[]> = {
    '/src/pages/provider/orders.vue': [...parts('ordering'), '/src/components/list/Rare.vue'],
    '/src/pages/store/orders.vue': parts('ordering'),
    '/src/pages/store/repair.vue': [...parts('repair'), '/src/components/ordering/Part1.vue'],
    '/src/pages/search/index.vue': ['/src/components/repair/Part1.vue', '/src/api/goods.ts'],
    '/src/components/repair/Part1.vue': ['/src/components/list/ListPage.vue'],
    '/src/components/ordering/Part1.vue': ['/src/api/goods.ts'],
    '/src/components/ordering/Part2.vue': ['/src/api/orders.ts', '/src/components/list/ListPage.vue'],
  }
  const pages = Object.keys(imports).filter(id => id.includes('/pages/'))
  const files = sortIntoFiles(pages, id => imports[id] ?? [])
  const expected = {
    'components/ordering/Part1.vue': 'ordering-lent',
    'components/ordering/Part2.vue': 'ordering',
    'components/repair/Part1.vue': 'repair-lent',
    'components/repair/Part2.vue': 'repair',
    'components/list/ListPage.vue': 'pieces',
    'components/list/Rare.vue': 'ordering',
    'api/goods.ts': 'pieces',
    'api/orders.ts': 'ordering',
    'pages/store/orders.vue': undefined,
  }
  for (const [id, file] of Object.entries(expected)) expect(files.get(`/src/${id}`), id).toBe(file)
})

test('a page belongs with what it imports itself, and what many borrow comes apart from what one does', () => {
  const [vehicles, stock, retail] = [parts('vehicles'), parts('stock'), parts('retail')]
  const more = ['/src/components/stock/Sheet.vue', '/src/components/stock/Row.vue']
  const imports: Record<string, string[]> = {
    '/src/pages/shipment.vue': vehicles,
    '/src/pages/stock.vue': [...stock, ...more],
    '/src/pages/retail.vue': [...retail, stock[0]!],
    [vehicles[0]!]: [...stock, ...more],
  }
  const pages = Object.keys(imports).filter(id => id.includes('/pages/'))
  const files = sortIntoFiles(pages, id => imports[id] ?? [])
  expect([vehicles[0], stock[0], stock[1]].map(id => files.get(id!))).toEqual([
    'vehicles',
    'stock-common',
    'stock-lent',
  ])
})

test('two folders that borrow from each other lend in one file', () => {
  const [ordering, stock] = [parts('ordering'), parts('stock')]
  const imports: Record<string, string[]> = {
    '/src/pages/orders.vue': [...ordering, stock[0]!],
    '/src/pages/stock.vue': [...stock, ordering[0]!],
    [ordering[0]!]: [stock[1]!],
    [stock[0]!]: [ordering[1]!],
  }
  const files = sortIntoFiles(['/src/pages/orders.vue', '/src/pages/stock.vue'], id => imports[id] ?? [])
  expect([ordering[0], stock[0], stock[2]].map(id => files.get(id!))).toEqual([
    'ordering-lent',
    'ordering-lent',
    'stock',
  ])
})
