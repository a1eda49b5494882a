/*
 * Checks how `t` finds a text and fills in its values, and that computed texts follow the
 * language. The last test leaves the language at English, so the Chinese cases have to run before
 * it.
 */
import { beforeAll, expect, it } from 'vitest'
import { computed } from 'vue'
import { loadTexts, setLocale, t } from '.'

// Needed for namespaces outside the first bundle, such as `repair`.
beforeAll(() => loadTexts('zh-CN'))

// A null value becomes empty, while a missing one leaves its marker. Inserted values are not
// searched for markers again. A key that ends at a group of texts, or goes on past a text, comes
// back unchanged.
it.each<[string, object | undefined, string]>([
  ['index.403', undefined, '抱歉，你没有访问该页面的权限'],
  ['inventoryTransfer.snCount', { current: 0, total: 5, more: 1 }, '已录入 0/5'],
  ['inventoryTransfer.snCount', { current: null }, '已录入 /{total}'],
  ['inventoryTransfer.snCount', { current: '{total}', total: '$&' }, '已录入 {total}/$&'],
  ['repair.fact', ['工单', 'GD1'], '工单：GD1'],
  ['删除失败', undefined, '删除失败'],
  ['inventoryTransfer', undefined, 'inventoryTransfer'],
  ['index.403.length', undefined, 'index.403.length'],
  ['index.constructor.name', undefined, 'index.constructor.name'],
])('reads %s with %j as %s', (key, values, text) => expect(t(key, values)).toBe(text))

it('has what stands on the screen follow the language', async () => {
  const text = computed(() => t('common.cancel'))
  expect(text.value).toBe('取消')
  await setLocale('en-US')
  expect(text.value).toBe('Cancel')
  const items = [1, '1', 0, 2].map(count => t('wholesaleOutbound.totalItems', { count }))
  expect(items).toEqual(['Total 1 item', 'Total 1 item', 'Total 0 items', 'Total 2 items'])
})
