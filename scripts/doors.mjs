// The linter's rule for who may import whom. It judges the file that is meant, however the import spells it.
import { existsSync, readdirSync } from 'node:fs'
import { basename, posix, relative, sep } from 'node:path'

/** The top folders of src/. Each may import only from those before it. */
const rooms = ['locale', 'shell', 'signin', 'api', 'utils', 'components', 'pages', 'app']
const general = ['list', 'form', 'picker', 'record', 'page', 'dossier']

const holdsPage = folder =>
  existsSync(folder) &&
  readdirSync(folder, { recursive: true }).some(file => /^[a-z0-9].*\.vue$/.test(basename(file)))

/** The folder whose pages may import this private file: its own folder, or the nearest one above that has a page. */
function ownerOf(part) {
  const folder = posix.dirname(part)
  return folder === 'src/pages' || holdsPage(folder) ? folder : ownerOf(folder)
}

/** Why `file`, a path from the project's root, may not import `source`; nothing if it may. */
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
    return `A relative import stays within src/${room}; other rooms are reached by "@/".`
  // the configuration record may be read by everybody
  if (target === 'src/app/config') return undefined
  if (rooms.indexOf(targetRoom) > rooms.indexOf(room))
    return `src/${room} must not look into src/${targetRoom}.`
  if (targetRoom !== room) return undefined

  // any form may be shown in an approval, and this frame is all that it has to know about approvals
  if (target === 'src/components/approval/FormFrame.vue') return undefined
  if (room === 'components' && general.includes(folder) && !general.includes(targetFolder))
    return `The general pieces of components/${folder} must not know the area components/${targetFolder}.`
  if (room === 'pages' && !file.startsWith(`${ownerOf(target)}/`))
    return `This is private to ${ownerOf(target)}. What two pages need lies in a folder above both, or in src/components.`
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
