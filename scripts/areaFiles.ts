import type { Plugin } from 'vite'

/** Vant's styles count in the order in which they arrive, so all of it comes together and before our own. */
const isVant = (id: string) => /\/node_modules\/@?vant\//.test(id)

/** What pages of any area may be made of: the general components, and the frame of a business form. */
const piecePaths = [
  /\/node_modules\/(vant|@vant|dayjs|@tabler)\//,
  /\/src\/(components\/(list|form|page|picker|record)|utils|shell)\//,
  /\/src\/components\/approval\/(businessForm|FormFrame|useRecordForm|Record)/,
]
const isPiece = (id: string) => piecePaths.some(path => path.test(id))

/** The area's folder of src/components/ in which a module lies. */
const folderOf = (id: string) =>
  isPiece(id) ? undefined : id.match(/\/src\/components\/(?!dossier\/)([^/]+)\//)?.[1]

/** Every page waits for the common file, so a module goes there only when this many areas use it. */
const enoughToBeCommon = 3

/** A page that uses fewer of an area's modules only borrows from it, and is not to fetch the whole area for them. */
const enoughToBelong = 5

type ImportsOf = (id: string) => readonly string[]

function reachable(from: string, importsOf: ImportsOf) {
  const found = new Set([from])
  for (const id of found) importsOf(id).forEach(imported => found.add(imported))
  return found
}

function countByFolder(ids: Set<string>) {
  const counts = new Map<string, number>()
  for (const id of ids) {
    const folder = folderOf(id)
    // the script and the styles of a component are modules with a query; they do not count again
    if (folder && !id.includes('?')) counts.set(folder, (counts.get(folder) ?? 0) + 1)
  }
  return counts
}

/**
 * The folder of src/components/ that a page itself imports most from, else its own folder of src/pages/. What those
 * components borrow in turn has no say: it may be far more, and would put the page into a stranger's file.
 */
function areaOf(page: string, importsOf: ImportsOf) {
  const isOwn = (id: string) => id.startsWith(page) || id.includes('/src/pages/')
  const named = countByFolder(reachable(page, id => (isOwn(id) ? importsOf(id) : [])))
  const folder = [...named].sort((a, b) => b[1] - a[1])[0]?.[0]
  return folder && countByFolder(reachable(page, importsOf)).get(folder)! >= enoughToBelong
    ? folder
    : `pages/${page.match(/\/src\/pages\/([^/.]+)/)?.[1] ?? ''}`
}

/** A folder of pages may hold unrelated ones, so it gets no common file. */
const isBundled = (area: string) => !area.startsWith('pages/')

/** Files that import each other would run in the order of whichever page came first, so they become one. */
function joinCircles(files: Map<string, string>, importsOf: ImportsOf) {
  const needs = new Map<string, string[]>()
  for (const [id, file] of files) {
    const imported = importsOf(id).flatMap(other => files.get(other) ?? [])
    needs.set(file, [...new Set([...(needs.get(file) ?? []), ...imported])])
  }
  const all = new Map([...needs.keys()].map(file => [file, reachable(file, one => needs.get(one)!)]))
  const circleOf = (file: string) => [...all.get(file)!].filter(other => all.get(other)!.has(file)).sort()
  return new Map([...files].map(([id, file]) => [id, circleOf(file)[0]!]))
}

/**
 * The file that each component and each module of endpoints goes into: that of its area, where only the pages of one
 * area use it. What a folder lends to another area is a second file, so the file of one area never imports that of
 * another; what it lends to many is a third, so they do not fetch what only one of them borrows. The pieces and
 * endpoints that many use make the common file.
 */
export function sortIntoFiles(pages: string[], importsOf: ImportsOf) {
  const users = new Map<string, Set<string>>()
  for (const page of pages) {
    const area = areaOf(page, importsOf)
    for (const id of reachable(page, importsOf)) users.set(id, (users.get(id) ?? new Set()).add(area))
  }

  const files = new Map<string, string>()
  const lent = new Map<string, string>()
  for (const [id, areas] of users) {
    const [area, another] = areas
    const isCommon = isPiece(id) ? areas.size >= enoughToBeCommon : another && id.includes('/src/api/')
    if (isCommon || isVant(id)) files.set(id, 'pieces')
    else if (another && folderOf(id))
      lent.set(id, `${folderOf(id)}-${areas.size >= enoughToBeCommon ? 'common' : 'lent'}`)
    else if (!another && isBundled(area!) && /\/src\/(?!pages\/)|@tabler/.test(id)) files.set(id, area!)
  }
  return new Map([...files, ...joinCircles(lent, importsOf)])
}

/** The plugin reads who imports what; the groups go last among those of the code splitting. */
export function areaFiles() {
  let files = new Map<string, string>()
  const plugin: Plugin = {
    name: 'area-files',
    apply: 'build',
    buildEnd() {
      // approval forms, and whatever else is fetched on demand, count as pages
      const pages = [...this.getModuleIds()].filter(id => this.getModuleInfo(id)?.dynamicImporters.length)
      files = sortIntoFiles(pages, id => this.getModuleInfo(id)?.importedIds ?? [])
    },
    generateBundle(_, bundle) {
      const importsOf = (file: string) => (bundle[file]?.type === 'chunk' ? bundle[file].imports : [])
      const inCircle = Object.keys(bundle).filter(file =>
        importsOf(file).some(imported => reachable(imported, importsOf).has(file)),
      )
      if (inCircle.length) this.error(`These files import each other: ${inCircle.join(', ')}`)
    },
  }
  const groups = [
    { name: 'pieces', test: (id: string) => files.get(id) === 'pieces' },
    // general too, but only the large records need it
    { name: 'dossier', test: /\/src\/components\/dossier\// },
    { debugName: 'areas', name: (id: string) => files.get(id), includeDependenciesRecursively: false },
  ]
  return { plugin, groups }
}
