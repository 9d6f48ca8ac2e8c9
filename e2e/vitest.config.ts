import { availableParallelism, cpus } from 'node:os'
import { setTimeout as sleep } from 'node:timers/promises'
import { defineConfig } from 'vitest/config'

const calls = ['call*', 'companionCall', 'untouched', 'beauty', 'lock', 'elsewhere'].map(
  (name) => `e2e/${name}.journey.ts`,
)

/** How many processors have nothing to do now: other programs may need most of them. */
async function idleProcessors(): Promise<number> {
  const idleMs = () => cpus().reduce((sum, { times }) => sum + times.idle, 0)
  const [before, since] = [idleMs(), performance.now()]
  await sleep(1000)
  return Math.min((idleMs() - before) / (performance.now() - since), availableParallelism())
}

const idle = await idleProcessors()

export default defineConfig({
  resolve: { alias: { '~': new URL('../src', import.meta.url).pathname } },
  test: {
    // A worker loads the service's code and starts a browser once; each journey has a service and phones of its own.
    isolate: false,
    // Far more than they need: a busy machine must not turn them red.
    testTimeout: 900_000,
    hookTimeout: 300_000,
    // As patient as the waits of the pages themselves.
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
          // Whoever does not answer in time has hung up, however busy the machine is: calls have nothing beside them, and
          // on a busy machine there is one at a time.
          maxWorkers: Math.max(1, Math.round(idle / 2)),
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
