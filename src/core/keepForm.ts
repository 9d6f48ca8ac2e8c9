import type { BoxValue } from '~/platform/Platform'
import { isJsonMap, type JsonMap } from './json'
import { KeyValueStore } from './KeyValueStore'
import { keepSoon } from './keepSoon'
import type { Watchable } from './Notifier'
import { userIdProvider } from './session'
import { userScope } from './userScope'

interface KeptForm<S> {
  /** Where the form is kept, beside the id of the user who fills it in. */
  readonly key: string
  /** Gives what is kept of the form's state, as JSON. */
  readonly write: (state: S) => object
  /** Fills the form with what an earlier page has left. */
  readonly read: (kept: JsonMap) => void
}

/**
 * Runs when the user leaves a page. A page that closes because the login has ended was not left: the user has only gone
 * to another device, and goes on here after the next login.
 */
export function whenLeft(page: AbortSignal, act: () => void): void {
  const login = userScope.signal
  page.addEventListener('abort', () => login.aborted || act(), { once: true })
}

/**
 * Keeps a form until it is sent or the user leaves its page: phones end apps without a word, also while their albums are
 * open. Gives a function that forgets the form.
 */
export function keepForm<S>(
  form: Watchable<S>,
  { key: name, write, read }: KeptForm<S>,
  page: AbortSignal,
): () => void {
  const store = KeyValueStore.current
  const key = `${name}_${userIdProvider.state ?? 0}`
  const kept = store.read(key)
  if (isJsonMap(kept)) read(kept)
  let isWanted = true
  const keep = () => {
    if (isWanted) void store.write(key, JSON.parse(JSON.stringify(write(form.state))) as BoxValue)
  }
  form.subscribe(keepSoon(keep, page))
  const forget = () => {
    isWanted = false
    void store.remove(key)
  }
  whenLeft(page, forget)
  return forget
}
