/**
 * Joins steps that run in order into one task. Calls during a run share it. After a failure the next call goes on from
 * the step that failed, so that nothing is set up twice.
 */
export function resumable(steps: readonly (() => unknown)[]): () => Promise<void> {
  let next = 0
  let running: Promise<void> | null = null
  const run = async () => {
    for (; next < steps.length; next++) await steps[next]?.()
  }
  return () => {
    running ??= run().finally(() => {
      running = null
    })
    return running
  }
}
