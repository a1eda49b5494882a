import type { TestProject } from 'vitest/node'
import { testBuild } from '../scripts/testBuild.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    /** The folder with the built app. */
    dist: string
  }
}

export default (project: TestProject) => project.provide('dist', testBuild())
