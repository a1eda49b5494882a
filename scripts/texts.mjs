// Checks the catalogue: every key in the code exists, both languages have the same keys and markers, and the pages that
// open before all texts have loaded only use early ones.
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join, relative } from 'node:path'

const root = join(import.meta.dirname, '..')
const src = join(root, 'src')
const read = file => readFileSync(file, 'utf8')

function flatten(node, prefix, into) {
  for (const [key, value] of Object.entries(node)) {
    if (typeof value === 'string') into.set(prefix + key, value)
    else flatten(value, `${prefix}${key}.`, into)
  }
  return into
}

function catalogue(language) {
  const folder = join(src, 'locale', language)
  const texts = new Map()
  for (const file of readdirSync(folder)) {
    flatten(JSON.parse(read(join(folder, file))), `${file.replace('.json', '')}.`, texts)
  }
  return texts
}

const zh = catalogue('zh-CN')
const en = catalogue('en-US')
const namespaces = new Set([...zh.keys()].map(key => key.split('.')[0]))
const problems = []

const markers = text =>
  [...text.matchAll(/\{(\w+)\}/g)]
    .map(match => match[1])
    .sort()
    .join()
for (const key of new Set([...zh.keys(), ...en.keys()])) {
  if (!zh.has(key)) problems.push(`${key}: no Chinese text`)
  else if (!en.has(key)) problems.push(`${key}: no English text`)
  else if (markers(zh.get(key)) !== markers(en.get(key))) problems.push(`${key}: different markers`)
}

/** The path of an imported file. */
function imported(file, from) {
  const path = from.startsWith('@/') ? join(src, from.slice(2)) : join(dirname(file), from)
  return [path, `${path}.ts`, join(path, 'index.ts')].find(
    name => /\.(vue|ts)$/.test(name) && existsSync(name),
  )
}

const files = readdirSync(src, { recursive: true })
  .filter(file => /\.(vue|ts)$/.test(file) && !file.endsWith('.test.ts'))
  .map(file => join(src, file))

/** The prefixes that a file's own helpers add to a key: `const key = (name: string) => `stock.${name}``. */
const ownPrefixes = file =>
  [...read(file).matchAll(/\bconst (\w+) = \(name: string\) =>\s*`([\w.-]+\.)\$\{name\}`/g)].map(
    ([, helper, prefix]) => [helper, prefix],
  )
function prefixesIn(file) {
  const prefixes = new Map(ownPrefixes(file))
  for (const [, names, from] of read(file).matchAll(/(?:^|\n)import \{([^}]*)\} from '([@.][^']+)'/g)) {
    const source = imported(file, from)
    for (const [helper, prefix] of source ? ownPrefixes(source) : [])
      if (names.split(/[\s,]+/).includes(helper)) prefixes.set(helper, prefix)
  }
  return prefixes
}

// Keys are passed to t('...') or listed in tables. The end of a key may be inserted at run time.
const literal = /(['"`])([a-zA-Z][\w-]*(?:\.[\w-]+)+\.?)(\1|\$\{)/g
/** What a table of fields shows. */
const named = /\b(?:label|title|placeholder|text): '([a-zA-Z][\w-]*(?:\.[\w-]+)+)'/g
const lookup = /\bt\(\s*(['"`])([\w.-]+)(\1|\$\{)/g
const used = new Set()
const openEnds = new Set()
const keysOf = new Map()
for (const file of files) {
  const text = read(file)
  const keys = new Set()
  for (const [, , key, end] of text.matchAll(lookup)) {
    keys.add(key)
    if (end === '${') openEnds.add(key)
    else if (!zh.has(key)) problems.push(`${relative(root, file)}: ${key} has no text`)
  }
  for (const [helper, prefix] of prefixesIn(file)) {
    const calls = new RegExp(`(?<![\\w.'"\`])${helper}\\(\\s*(['"\`])([\\w.-]*)(\\1|\\$\\{)`, 'g')
    for (const [, , name, end] of text.matchAll(calls)) {
      const key = prefix + name
      if (end === '${') openEnds.add(key)
      else if (zh.has(key)) keys.add(key)
      else problems.push(`${relative(root, file)}: ${key} has no text`)
    }
  }
  for (const [, key] of text.matchAll(named)) {
    if (namespaces.has(key.split('.')[0]) && !zh.has(key))
      problems.push(`${relative(root, file)}: ${key} has no text`)
  }
  for (const [, , key, end] of text.matchAll(literal)) {
    if (!namespaces.has(key.split('.')[0])) continue
    if (end === '${') openEnds.add(key)
    if (zh.has(key)) keys.add(key)
  }
  keys.forEach(key => used.add(key))
  keysOf.set(file, keys)
}

// ---- the early pages

const start = read(join(src, 'locale/index.ts')).match(/\{([\w,]+)\}\.json/)[1]
const early = new Set(start.match(/\w+/g))
const earlyPages = files.filter(file =>
  /^pages\/(login\/|error-page\/|index\.vue|(todo|work|mine)\/index\.vue)/.test(relative(src, file)),
)

/** The files that load together with a page: direct and indirect imports, but not those on demand. */
function bringsAlong(file, seen = new Set()) {
  if (!file || seen.has(file)) return seen
  seen.add(file)
  for (const [, from] of read(file).matchAll(/(?:^|\n)(?:import|export)\s[^;]*?from '([@.][^']+)'/g)) {
    bringsAlong(imported(file, from), seen)
  }
  return seen
}
for (const page of earlyPages) {
  for (const file of bringsAlong(page)) {
    for (const key of keysOf.get(file) ?? []) {
      const namespace = key.split('.')[0]
      if (namespaces.has(namespace) && !early.has(namespace)) {
        problems.push(
          `${relative(root, page)} opens before the texts of "${namespace}" have loaded (${key} in ${relative(root, file)})`,
        )
      }
    }
  }
}

const idle = [...zh.keys()].filter(
  key => !used.has(key) && ![...openEnds].some(begin => key.startsWith(begin)),
)
if (process.argv.includes('--unused')) console.log(idle.join('\n'))
if (problems.length) {
  console.error(problems.join('\n'))
  process.exit(1)
}
console.log(`${zh.size} texts in two languages; ${idle.length} are not used yet (--unused lists them)`)
