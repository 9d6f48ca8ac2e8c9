import { availableParallelism, cpus } from 'node:os'
import { setTimeout as sleep } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

const calls = ['call*', 'companionCall', 'untouched', 'beauty', 'lock', 'elsewhere'].map(
  (name) => `e2e/${name}.journey.ts`,
)

/** Measures how many processors have nothing to do: other programs may need most of them. */
async function idleProcessors(): Promise<number> {
  const idleMs = () => cpus().reduce((sum, { times }) => sum + times.idle, 0)
  const [before, since] = [idleMs(), performance.now()]
  await sleep(1000)
  return Math.min((idleMs() - before) / (performance.now() - since), availableParallelism())
}

const idle = await idleProcessors()

export default defineConfig({
  resolve: { alias: { '~': fileURLToPath(new URL('../src', import.meta.url)) } },
  test: {
    // Each worker loads the service's code and starts a browser once. Each journey has a service and phones of its own.
    isolate: false,
    setupFiles: fileURLToPath(new URL('showFailed.ts', import.meta.url)),
    // The limits are far longer than a journey needs, so that a busy machine doesn't turn it red.
    testTimeout: 900_000,
    hookTimeout: 300_000,
    // Checks wait as long as the pages' own waits.
    expect: { poll: { timeout: 90_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['e2e/*.journey.ts'],
          exclude: calls,
          maxWorkers: Math.max(1, Math.floor(availableParallelism() * 0.75)),
        },
      },
      {
        extends: true,
        test: {
          name: 'calls',
          include: calls,
          // A call ends when a phone doesn't answer in time, however busy the machine is. So calls run alone, and on a
          // busy machine one after the other.
          maxWorkers: Math.max(1, Math.round(idle / 2)),
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
