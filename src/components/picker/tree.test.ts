import { describe, expect, it } from 'vitest'
import { getCheckedLabel, treeOf, type TreeQuestion } from './tree'

interface Node {
  id: string
  kids?: Node[] | null
  checked?: boolean
}
const node = (id: string, ...kids: Node[]): Node => ({ id, kids: kids.length ? kids : null })
const nodes = [node('A', node('a1'), node('B', node('b1'), node('b2'))), node('C', node('c1'), node('grey'))]

type Rules = Partial<TreeQuestion<Node>>
const question = (rules: Rules): TreeQuestion<Node> => ({
  nodes,
  id: 'id',
  label: 'id',
  children: 'kids',
  checkable: ({ id }) => id !== 'grey',
  ...rules,
})

function answer(rules: Rules, chosen: string, taps: string) {
  const tree = treeOf(question({ ...rules, chosen: chosen.split(' ') }))
  const tapped = taps.split(' ').flatMap(id => tree.entries.filter(({ name }) => name === id))
  return tree.answer(tapped.reduce(tree.afterTap, tree.firstTicks())).ids.join(' ')
}

const apart = { parents: true }
const spread = { parents: true, spread: true }
const menus = { ...spread, leavesOnly: true }
const roles = { spread: true }

describe('ticks', () => {
  it.each([
    ['stay where they are made, unless they spread', apart, 'B', 'A b1', 'A B b1'],
    ['spread down', spread, '', 'A', 'A a1 B b1 b2'],
    ['spread up once all below are ticked', spread, 'a1 b1', 'b2', 'A a1 B b1 b2'],
    ['leave every parent with one leaf', spread, 'A', 'b2', 'a1 b1'],
    ['of parents can be left out of the answer', menus, '', 'A', 'a1 b1 b2'],
    ['of a parent alone stand for its subtree', menus, 'B', '', 'b1 b2'],
    ['of a parent add nothing to the leaves that are named', menus, 'A B b1', '', 'b1'],
    ['of an inner parent count under a partly granted one', menus, 'A B', '', 'b1 b2'],
    ['that the tree lacks are dropped', menus, 'gone a1', '', 'a1'],
    ['do not reach a grey leaf, by a tap or from its parent', menus, '', 'grey C', 'c1'],
    ['do not reach it from a granted parent either', menus, 'C', '', 'c1'],
    ['stay on a grey leaf that came with one', menus, 'c1 grey', 'grey C', 'grey'],
    ['never reach a parent without a mark', roles, 'b1', 'A b2', 'b1 b2'],
    ['stay on such a parent while all below it is ticked', roles, 'B', 'a1', 'a1 B b1 b2'],
    ['leave such a parent with one of its leaves', roles, 'B', 'b1', 'b2'],
    ['move in a single choice, and are not taken back', { single: true }, 'a1', 'b1 b1', 'b1'],
  ])('%s', (_name, rules, chosen, taps, ids) => expect(answer(rules, chosen, taps)).toBe(ids))

  it('come from the nodes only where no ids are given', () => {
    const marked = [{ id: 'x', checked: true }, { id: 'y' }]
    expect(getCheckedLabel(question({ nodes: marked }))).toBe('x')
    expect(getCheckedLabel(question({ nodes: marked, chosen: ['y'] }))).toBe('y')
  })

  it('are named in the order of the tree, parents included', () =>
    expect(getCheckedLabel(question({ ...menus, chosen: ['b2', 'b1'] }))).toBe('B | b1 | b2'))

  it('find an id that is a number, and give it back as one', () => {
    const tree = treeOf({
      nodes: [{ id: 7, kids: [] }],
      id: 'id',
      label: 'id',
      children: 'kids',
      chosen: ['7'],
    })
    expect(tree.answer(tree.firstTicks()).ids).toEqual([7])
  })
})

it.each([
  [false, '', 'A C'],
  [false, 'A', 'A a1 B C'],
  [false, 'B', 'A C'],
  [false, 'A B', 'A a1 B b1 b2 C'],
  [true, '', 'A a1 B b1 b2 C c1 grey'],
  [true, 'B C', 'A a1 B C'],
])('opened with unfolded %s, and "%s" turned, shows %s', (unfolded, turned, shown) => {
  const tree = treeOf(question({ unfolded }))
  const places = tree.entries.filter(({ name }) => turned.split(' ').includes(name)).map(({ place }) => place)
  expect(tree.visible(new Set(places)).map(({ name }) => name)).toEqual(shown.split(' '))
})
