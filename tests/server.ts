/*
 * Serves the built app on a free local port for the whole test run, provides its address to the
 * tests and returns the function that stops it.
 */
import { preview } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

export default async function start(project: TestProject) {
  const server = await preview({
    build: { outDir: process.env.DIST ?? 'dist' },
    preview: { port: 0, host: '127.0.0.1' },
    logLevel: 'warn',
  })
  const { port } = server.httpServer.address() as { port: number }
  project.provide('address', `http://127.0.0.1:${port}`)
  return () => server.close()
}
