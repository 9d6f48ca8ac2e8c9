import { layers } from './layers'

/**
 * Asks for what has to be known before something opens on a page. Whoever goes on to another page meanwhile, or takes a
 * call, wants nothing to open there: then the signal aborts, and the answer doesn't count.
 */
export async function whileHere<T>(page: AbortSignal, ask: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const here = layers.state.page
  const left = new AbortController()
  const signal = AbortSignal.any([page, left.signal])
  layers.subscribe((now) => now.page === here || left.abort(), { signal })
  try {
    const answer = await ask(signal)
    signal.throwIfAborted()
    return answer
  } finally {
    left.abort()
  }
}
