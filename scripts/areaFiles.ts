import type { Plugin } from 'vite'

/** The order of Vant's styles matters, so they are all in one file, which loads before our own styles. */
const isVant = (id: string) => /\/node_modules\/@?vant\//.test(id)

/** Modules for pages of every area: the general components, and the frame of business forms. */
const piecePaths = [
  /\/node_modules\/(vant|@vant|dayjs|@tabler)\//,
  /\/src\/(components\/(list|form|page|picker|record)|utils|shell)\//,
  /\/src\/components\/approval\/(businessForm|FormFrame|useRecordForm|Record)/,
]
const isPiece = (id: string) => piecePaths.some(path => path.test(id))

/** The module's folder in src/components/, if it belongs to an area. */
const folderOf = (id: string) =>
  isPiece(id) ? undefined : id.match(/\/src\/components\/(?!dossier\/)([^/]+)\//)?.[1]

/** A module that is used by at least this many areas goes into the common file, which every page has to load. */
const enoughToBeCommon = 3

/** A page that uses fewer modules of an area does not load the whole area for them. */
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
    // the script and styles of a component are separate modules with a query, and must not be counted again
    if (folder && !id.includes('?')) counts.set(folder, (counts.get(folder) ?? 0) + 1)
  }
  return counts
}

/**
 * The area of a page: the folder of src/components/ that it directly imports most modules from, or else its own folder
 * in src/pages/. Indirect imports are not counted. There may be many more of them, and they would assign the page to
 * the wrong area.
 */
function areaOf(page: string, importsOf: ImportsOf) {
  const isOwn = (id: string) => id.startsWith(page) || id.includes('/src/pages/')
  const named = countByFolder(reachable(page, id => (isOwn(id) ? importsOf(id) : [])))
  const folder = [...named].sort((a, b) => b[1] - a[1])[0]?.[0]
  return folder && countByFolder(reachable(page, importsOf)).get(folder)! >= enoughToBelong
    ? folder
    : `pages/${page.match(/\/src\/pages\/([^/.]+)/)?.[1] ?? ''}`
}

/** Whether the area has a common file. A folder of pages has none, because its pages may be unrelated. */
const isBundled = (area: string) => !area.startsWith('pages/')

/** Merges files that import each other. Otherwise, the order in which they run would depend on the first page. */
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
 * The output file for each component and each module of endpoints. Modules that only one area uses go into the file of
 * that area. Modules that an area shares with another go into a second file, so that no area has to load the first file
 * of another area. Modules shared by many areas go into a third file, so that these areas do not load the second one.
 * General modules with many users go into the common file.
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

/** A plugin that reads the imports, and the groups for code splitting. They have to be the last groups. */
export function areaFiles() {
  let files = new Map<string, string>()
  const plugin: Plugin = {
    name: 'area-files',
    apply: 'build',
    buildEnd() {
      // reads each module's imports once, because that is slow
      const modules = [...this.getModuleIds()].map(id => this.getModuleInfo(id)!)
      const imports = new Map(modules.map(({ id, importedIds }) => [id, importedIds]))
      // approval forms and other modules that load on demand count as pages
      const pages = modules.filter(({ dynamicImporters }) => dynamicImporters.length).map(({ id }) => id)
      files = sortIntoFiles(pages, id => imports.get(id) ?? [])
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
    // general, but only needed by the large records
    { name: 'dossier', test: /\/src\/components\/dossier\// },
    { debugName: 'areas', name: (id: string) => files.get(id), includeDependenciesRecursively: false },
  ]
  return { plugin, groups }
}
