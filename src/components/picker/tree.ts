import { toRaw } from 'vue'

/** The nodes of a `TreePicker`, and the rules for ticking them. */
export interface TreeQuestion<Node> {
  title?: string
  nodes: Node[] | null | undefined
  /** The fields of a node. */
  id: keyof Node
  label: keyof Node
  children: keyof Node
  /** The initially ticked ids; by default the nodes with `checked`. */
  chosen?: unknown[]
  /** Only one node can be ticked. */
  single?: boolean
  /** Parents can be ticked too. */
  parents?: boolean
  /** Ticking a parent ticks everything below it. */
  spread?: boolean
  unfolded?: boolean
  /** Leaves ticked parents out of the answer. */
  leavesOnly?: boolean
  /** A node for which it is false is grey, and its tick cannot be changed. */
  checkable?: (node: Node) => unknown
  /** Sends the answer. If that fails, the sheet stays open. */
  save?: (answer: TreeAnswer<Node>) => Promise<unknown>
}

export interface TreeAnswer<Node> {
  ids: string[]
  /** The names, joined by " | ". */
  labels: string
  items: Node[]
}

/** A node in the flat list, where each parent comes right before its descendants. */
export interface TreeEntry<Node> {
  node: Node
  name: string
  depth: number
  place: number
  /** The place after the last descendant. */
  end: number
  isLeaf: boolean
  checkable: boolean
}

/** The places of the ticked entries, or of the folded or unfolded ones. */
export type Places = ReadonlySet<number>

function flatten<Node>(ask: TreeQuestion<Node>) {
  const entries: TreeEntry<Node>[] = []
  function walk(nodes: unknown, depth: number) {
    for (const node of Array.isArray(nodes) ? (nodes as Node[]).filter(Boolean) : []) {
      const place = entries.length
      const checkable = !ask.checkable || !!ask.checkable(node)
      const entry = {
        node,
        name: String(node[ask.label] ?? ''),
        depth,
        place,
        end: 0,
        isLeaf: true,
        checkable,
      }
      entries.push(entry)
      walk(node[ask.children], depth + 1)
      entry.end = entries.length
      entry.isLeaf = entry.end === place + 1
    }
  }
  // raw, because reading thousands of nodes through Vue's proxies is slow
  walk(toRaw(ask.nodes), 0)
  return entries
}

/** The rules of a tree. All functions are pure: the caller keeps the ticked and unfolded places. */
export function treeOf<Node>(ask: TreeQuestion<Node>) {
  const entries = flatten(ask)
  const below = ({ place, end }: TreeEntry<Node>) => entries.slice(place + 1, end)
  const freeLeaves = (parent: TreeEntry<Node>) => below(parent).filter(one => one.isLeaf && one.checkable)
  const hasMark = (entry: TreeEntry<Node>) => entry.isLeaf || !!ask.parents

  /**
   * Updates the parents' ticks from their leaves. If parents cannot be ticked, one may lose an initial tick but never
   * gets one.
   */
  function settle(ticks: Set<number>): Places {
    for (const parent of ask.spread ? entries.filter(({ isLeaf }) => !isLeaf) : []) {
      const leaves = freeLeaves(parent)
      if (!leaves.length || leaves.some(({ place }) => !ticks.has(place))) ticks.delete(parent.place)
      else if (ask.parents) ticks.add(parent.place)
    }
    return ticks
  }

  /** A chosen parent ticks everything below it, unless some of these nodes are chosen by their own ids. */
  function firstTicks(): Places {
    const ids = ask.chosen && new Set(ask.chosen.map(String))
    const isNamed = ({ node }: TreeEntry<Node>) =>
      ids ? ids.has(String(node[ask.id])) : !!(node as { checked?: unknown }).checked
    const named = entries.filter(isNamed)
    const whole = ask.spread ? named.filter(entry => !below(entry).some(isNamed)) : []
    return settle(new Set([...named, ...whole.flatMap(freeLeaves)].map(({ place }) => place)))
  }

  function afterTap(before: Places, entry: TreeEntry<Node>): Places {
    if (!entry.checkable || !hasMark(entry)) return before
    const ticks = new Set(ask.single ? [] : before)
    const ticking = !ticks.has(entry.place)
    for (const { place } of [entry, ...(ask.spread ? freeLeaves(entry) : [])]) {
      if (ticking) ticks.add(place)
      else ticks.delete(place)
    }
    return ask.single ? ticks : settle(ticks)
  }

  /** `turned`: parents that the user has folded or unfolded since the tree was opened. */
  const isOpen = (turned: Places, { place }: TreeEntry<Node>) => turned.has(place) !== !!ask.unfolded

  function visible(turned: Places) {
    const rows: TreeEntry<Node>[] = []
    for (let entry = entries[0]; entry; entry = entries[isOpen(turned, entry) ? entry.place + 1 : entry.end])
      rows.push(entry)
    return rows
  }

  const ticksBelow = (ticks: Places, parent: TreeEntry<Node>) =>
    below(parent).filter(one => ticks.has(one.place) && (one.isLeaf || !ask.spread)).length

  function answer(ticks: Places): TreeAnswer<Node> {
    const ticked = entries.filter(({ place, isLeaf }) => ticks.has(place) && (isLeaf || !ask.leavesOnly))
    return {
      ids: [...new Set(ticked.map(({ node }) => node[ask.id] as string))],
      labels: ticked.map(({ name }) => name).join(' | '),
      items: ticked.map(({ node }) => node),
    }
  }

  return { entries, hasMark, firstTicks, afterTap, isOpen, visible, ticksBelow, answer }
}

/** The names of all nodes that the chosen ids tick, parents included. */
export function getCheckedLabel<Node>(ask: TreeQuestion<Node>) {
  const tree = treeOf({ ...ask, leavesOnly: false })
  return tree.answer(tree.firstTicks()).labels
}
