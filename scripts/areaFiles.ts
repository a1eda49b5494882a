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

/** Every page waits for the common file, so what fewer areas use stays out of it. */
const enoughToBeCommon = 3

/** A page that uses fewer of an area's modules only borrows from it, and is not to fetch the whole area for them. */
const enoughToBelong = 5

/** The folder of src/components/ that a page uses most of, else its own folder of src/pages/. */
function areaOf(page: string, used: string[]) {
  const counts = new Map<string, number>()
  // the script and the styles of a component are modules with a query; they do not count again
  for (const id of used.filter(id => !isPiece(id) && !id.includes('?'))) {
    const folder = id.match(/\/src\/components\/(?!dossier\/)([^/]+)\//)?.[1]
    if (folder) counts.set(folder, (counts.get(folder) ?? 0) + 1)
  }
  const [most] = [...counts].sort((a, b) => b[1] - a[1])
  return most && most[1] >= enoughToBelong
    ? most[0]
    : `pages/${page.match(/\/src\/pages\/([^/.]+)/)?.[1] ?? ''}`
}

/** A folder of pages may hold unrelated ones, so it gets no common file. */
const isBundled = (area: string) => !area.startsWith('pages/')

/**
 * The file that each component and each module of endpoints goes into: that of its area, where only the pages of one
 * area use it. The pieces and endpoints that many use make the common file. Of the rest the bundler makes small
 * files, so the file of one area never imports that of another.
 */
export function sortIntoFiles(pages: string[], importsOf: (id: string) => readonly string[]) {
  const users = new Map<string, Set<string>>()
  for (const page of pages) {
    const used = new Set([page])
    for (const id of used) importsOf(id).forEach(imported => used.add(imported))
    const area = areaOf(page, [...used])
    for (const id of used) users.set(id, (users.get(id) ?? new Set()).add(area))
  }

  const files = new Map<string, string>()
  for (const [id, areas] of users) {
    const [area, another] = areas
    const isCommon = areas.size >= enoughToBeCommon && (isPiece(id) || id.includes('/src/api/'))
    if (isCommon || isVant(id)) files.set(id, 'pieces')
    else if (!another && isBundled(area!) && /\/src\/(components|api)\/|@tabler/.test(id))
      files.set(id, area!)
  }
  return files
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
  }
  const groups = [
    { name: 'pieces', test: (id: string) => files.get(id) === 'pieces' },
    // general too, but only the large records need it
    { name: 'dossier', test: /\/src\/components\/dossier\// },
    { debugName: 'areas', name: (id: string) => files.get(id), includeDependenciesRecursively: false },
  ]
  return { plugin, groups }
}
