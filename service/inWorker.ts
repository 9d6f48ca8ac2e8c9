import { once } from 'node:events'
import { Worker } from 'node:worker_threads'

/**
 * Does heavy work on a thread of its own, one order after the other. The thread stays for the next order: to start it
 * often takes as long as the work. An order is drawn up only when its turn has come.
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
      // While it waits it holds no process open.
      current.unref()
    }
  }

  return (order) => {
    const made = last.then(() => run(order()))
    last = made.catch(() => {})
    return made
  }
}
