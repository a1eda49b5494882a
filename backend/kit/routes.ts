import type { Route } from './calls'

const hasParams = ({ path }: Route) => Number(path.includes('/:'))

/** The calls of all files. Throws if a file has no list of calls, or if a call could never be reached. */
export function routesOf(files: Record<string, { default?: Route[] }>): Route[] {
  const answeredIn = new Map<string, string>()
  const all = Object.entries(files).flatMap(([file, { default: routes }]) => {
    if (!Array.isArray(routes)) throw new Error(`${file} has no list of calls as its default export`)
    for (const { method, path } of routes) {
      const call = `${method} ${path.replace(/\/:\w+/g, '/:')}`
      const other = answeredIn.get(call)
      if (other) throw new Error(`${method} ${path} is answered twice: in ${other} and in ${file}`)
      answeredIn.set(call, file)
    }
    return routes
  })
  // the first match wins, so /order/list has to come before /order/:id
  return all.sort((a, b) => hasParams(a) - hasParams(b))
}
