import { once } from 'node:events'
import { Worker } from 'node:worker_threads'

/**
 * Gives a function that does heavy work on a thread of its own, one order after the other. The thread stays for the
 * next order: starting a thread often takes as long as the work. An order is drawn up only when its turn has come.
 */
export function inWorker(file: URL): (order: () => object) => Promise<Uint8Array> {
  let worker: Worker | null = null
  let last: Promise<unknown> = Promise.resolve()

  const run = async (order: object): Promise<Uint8Array> => {
    worker ??= new Worker(file)
    const current = worker
    current.ref()
    try {
      current.postMessage(order)
      const [made] = await once(current, 'message')
      return made
    } catch (error) {
      worker = null
      throw error
    } finally {
      // A waiting thread doesn't keep the process open.
      current.unref()
    }
  }

  return (order) => {
    const made = last.then(() => run(order()))
    last = made.catch(() => {})
    return made
  }
}
