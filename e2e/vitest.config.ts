import { availableParallelism } from 'node:os'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  resolve: { alias: { '~': new URL('../src', import.meta.url).pathname } },
  test: {
    include: ['e2e/*.journey.ts'],
    // Far more than they need: a busy machine must not turn them red.
    testTimeout: 300_000,
    hookTimeout: 120_000,
    // As patient as the waits of the pages themselves.
    expect: { poll: { timeout: 45_000 } },
    // Each journey has a service and a browser of its own, and waits most of the time.
    maxWorkers: Math.max(2, Math.floor(availableParallelism() * 0.75)),
  },
})
