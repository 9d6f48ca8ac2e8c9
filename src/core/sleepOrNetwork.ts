import { moments } from './moments'
import { sleep } from './signals'

/** Waits before another try, but no longer than until the network is back. Rejects when the signal aborts. */
export async function sleepOrNetwork(ms: number, signal: AbortSignal): Promise<void> {
  let stop = () => {}
  const isBack = new Promise<void>((done) => {
    stop = moments.networkBack.add(done)
  })
  try {
    await Promise.race([isBack, sleep(ms, signal)])
  } finally {
    stop()
  }
}
