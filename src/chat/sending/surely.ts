import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import { TransportError } from '~/net/TransportError'

/** The pause between two tries, which ends sooner when the network is back. */
const AGAIN_MS = 1000

/** Takes a step that does no harm twice. When its answer is lost on the way, new tries begin for so many ms. */
export async function surely<T>(step: () => Promise<T>, ms: number, signal: AbortSignal): Promise<T> {
  let end = 0
  while (true) {
    try {
      return await step()
    } catch (error) {
      end ||= performance.now() + ms
      if (!isLost(error) || performance.now() >= end) throw error
      await sleepOrNetwork(AGAIN_MS, signal)
    }
  }
}

const isLost = (error: unknown): boolean =>
  error instanceof TransportError || (error instanceof DOMException && error.name === 'TimeoutError')
