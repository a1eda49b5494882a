import { expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import RegionSheet from './RegionSheet.vue'
import { i18n } from '@/locale'

const replies = vi.hoisted(() => new Map<string, (reply: unknown) => void>())
vi.mock('@/api/system', () => ({
  fetchRegionChildren: (code: string) => new Promise(resolve => replies.set(code, resolve)),
}))

it('offers nothing until all levels of the earlier choice have come', async () => {
  const root = document.body.appendChild(document.createElement('div'))
  const region = { province: '33', city: '3301', county: '330106' }
  const app = createApp(RegionSheet, { title: '地区', region, show: true }).use(i18n)
  app.mount(root)
  const texts = (selector: string) => [...document.querySelectorAll(selector)].map(item => item.textContent)
  async function answer(parent: string, code: string, name: string) {
    replies.get(parent)!({ data: [{ code, name }] })
    await new Promise(resolve => setTimeout(resolve))
  }

  await answer('CN', '33', '浙江省')
  await answer('33', '3301', '杭州市')
  expect(texts('.van-cascader__option')).toEqual([])
  await answer('3301', '330106', '西湖区')
  await expect.poll(() => texts('[role=tab]')).toEqual(['浙江省', '杭州市', '西湖区'])
  app.unmount()
})
