import { defineConfig } from 'vitest/config'

/** Journeys through the built app, with its sample backend, in a real browser. */
export default defineConfig({
  test: {
    include: ['tests/**/*.test.ts'],
    globalSetup: 'tests/build.ts',
    testTimeout: 60_000,
    hookTimeout: 60_000,
    // the same as the browser's other time limits
    expect: { poll: { timeout: 15_000 } },
    maxWorkers: 4,
    maxConcurrency: 4,
  },
})
