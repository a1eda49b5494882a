// The linter's rule for imports between folders. It checks the imported file, however the import is written.
import { existsSync, readdirSync } from 'node:fs'
import { basename, posix, relative, sep } from 'node:path'

/** The top folders of src/. Each can only import from itself and the ones before it. */
const rooms = ['locale', 'shell', 'signin', 'api', 'utils', 'components', 'pages', 'app']
const general = ['list', 'form', 'picker', 'record', 'page', 'dossier']

const holdsPage = folder =>
  existsSync(folder) &&
  readdirSync(folder, { recursive: true }).some(file => /^[a-z0-9].*\.vue$/.test(basename(file)))

/** The folder whose pages can import this private file: the file's own folder, or the nearest one above with a page. */
function ownerOf(part) {
  const folder = posix.dirname(part)
  return folder === 'src/pages' || holdsPage(folder) ? folder : ownerOf(folder)
}

/** Why `file` must not import `source`, or undefined. `file` is relative to the project's root. */
export function refusal(file, source) {
  const isRelative = source.startsWith('.')
  if (!isRelative && !source.startsWith('@/')) return undefined
  const target = isRelative ? posix.join(posix.dirname(file), source) : posix.join('src', source.slice(2))
  const [, room, folder] = file.split('/')
  const [root, targetRoom, targetFolder] = target.split('/')

  if (!rooms.includes(room) || target === 'package.json') return undefined
  if (root === 'tests' && file.endsWith('.test.ts')) return undefined
  if (root === 'backend') return 'The app knows the backend only through src/api.'
  if (isRelative && (root !== 'src' || targetRoom !== room))
    return `A relative import stays within src/${room}; use "@/" for the other folders.`
  if (rooms.indexOf(targetRoom) > rooms.indexOf(room))
    return `src/${room} must not look into src/${targetRoom}.`
  if (targetRoom !== room) return undefined

  // any form can be part of an approval, and needs only this frame for that
  if (target === 'src/components/approval/FormFrame.vue') return undefined
  if (room === 'components' && general.includes(folder) && !general.includes(targetFolder))
    return `The general pieces of components/${folder} must not know the area components/${targetFolder}.`
  if (room === 'pages' && !file.startsWith(`${ownerOf(target)}/`))
    return `This is private to ${ownerOf(target)}. Put what two pages share into a folder above both, or into src/components.`
  return undefined
}

export const doors = {
  meta: { type: 'problem' },
  create(context) {
    const file = relative(context.cwd, context.filename).replaceAll(sep, '/')
    return {
      'ImportDeclaration, ImportExpression, ExportNamedDeclaration, ExportAllDeclaration'({ source }) {
        const message = typeof source?.value === 'string' && refusal(file, source.value)
        if (message) context.report({ node: source, message })
      },
    }
  },
}
