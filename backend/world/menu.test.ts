// @vitest-environment node
import { expect, test } from 'vitest'
import { pagesMeta } from '@/app/routes'
import { menuIconMap } from '@/components/workbench/menuIcons'
import { menuOf } from '../areas/platform/menu.calls'
import { groups } from './menu'
import { people } from './people'
import { signIn } from '../testing'

type Node = ReturnType<typeof menuOf>[number]
/**
 * Lists each node before its descendants, so the checks below reach nested pages as well as
 * top-level entries.
 */
const all = (nodes: Node[]): Node[] => nodes.flatMap(node => [node, ...all(node.children)])

/**
 * Uses each person's first department, as the sign-in does. The manager therefore counts as a
 * store user here, and the other posts add nothing.
 */
const menus = new Map(people.map(({ account, departments }) => [account, all(menuOf(departments[0].kind))]))

test('every page that asks for a menu right is in somebody’s menu', () => {
  const granted = new Set([...menus.values()].flat().map(node => node.path))
  const asked = pagesMeta.filter(page => page.access === 'menu').map(page => page.path)
  // An empty list would make the next check pass without testing a single page.
  expect(asked).not.toEqual([])
  expect(asked.filter(path => !granted.has(path))).toEqual([])
})

test('menus lead to pages that exist, under codes of their own', () => {
  const pages = new Set(pagesMeta.map(page => page.path))
  for (const nodes of menus.values()) {
    expect(nodes.filter(node => node.path && !pages.has(node.path))).toEqual([])
    // The set drops repeats, so a smaller size means that two nodes of one person's menu share a
    // code.
    expect(new Set(nodes.map(node => node.code)).size).toBe(nodes.length)
  }
})

test('every tile has a picture of its own', () => {
  const codes = groups.flatMap(group => group.tiles).map(tile => tile.code)
  // Looks at the groups' own tiles only. Their children, the cards and the tabs are not checked.
  expect(codes.filter(code => !menuIconMap[code])).toEqual([])
})

test('people see their own pages and keep their own tiles', async () => {
  const agent = await signIn('agent')
  const codes = menus.get('agent')!.map(node => node.code)
  expect(codes).toContain('agent ordering')
  expect(codes).not.toContain('m_customer_profile_list')

  const config = '/vexor-system/home/index/config'
  const appsJson = '{"fixedApps":[]}'
  await agent.post(`${config}/save`, { platform: 'app', appsJson })
  expect((await agent.get(`${config}/detail?platform=app`)).data).toMatchObject({ appsJson })
  // A second account reads the same setting, to show that the agent's save did not reach it.
  const store = await signIn('store')
  expect((await store.get(`${config}/detail?platform=app`)).data).not.toMatchObject({ appsJson })
})
