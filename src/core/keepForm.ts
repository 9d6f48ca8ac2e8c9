import type { BoxValue } from '~/platform/Platform'
import { isJsonMap, type JsonMap } from './json'
import { KeyValueStore, type sessionKeys } from './KeyValueStore'
import type { Watchable } from './Notifier'
import { throttled } from './throttled'

const KEEP_MS = 500

interface KeptForm<S> {
  /** Where the form is kept. It ends with the login. */
  readonly key: (typeof sessionKeys)[number]
  /** Gives what is kept of the form's state, as JSON. */
  readonly write: (state: S) => object
  /** Fills the form with what an earlier page has left. */
  readonly read: (kept: JsonMap) => void
}

/**
 * Keeps a form until it is sent or the user leaves its page: phones end apps without a word, also while their albums are
 * open. Gives a function that forgets the form.
 */
export function keepForm<S>(
  form: Watchable<S>,
  { key, write, read }: KeptForm<S>,
  page: AbortSignal,
): () => void {
  const store = KeyValueStore.current
  const kept = store.read(key)
  if (isJsonMap(kept)) read(kept)
  let isWanted = true
  const keep = () => {
    if (isWanted) void store.write(key, JSON.parse(JSON.stringify(write(form.state))) as BoxValue)
  }
  form.subscribe(throttled(keep, KEEP_MS, page))
  const forget = () => {
    isWanted = false
    void store.remove(key)
  }
  page.addEventListener('abort', forget, { once: true })
  return forget
}
