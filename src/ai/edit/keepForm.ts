import { isJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { throttled } from '~/core/throttled'
import type { AiCharacterForm, AiCharacterFormState } from './AiCharacterForm'

const KEY = 'new_companion'
const KEEP_MS = 500

/**
 * Keeps the form of a new companion until the companion is made or the user leaves the page: phones end apps without a
 * word, also while their albums are open. Gives a function that forgets the form.
 */
export function keepForm(form: AiCharacterForm, page: AbortSignal): () => void {
  const store = KeyValueStore.current
  const kept = store.read(KEY)
  if (isJsonMap(kept)) form.set(kept as Partial<AiCharacterFormState>)
  let isWanted = true
  const keep = () => {
    if (isWanted) void store.write(KEY, JSON.parse(JSON.stringify(form.state)))
  }
  form.subscribe(throttled(keep, KEEP_MS, page))
  const forget = () => {
    isWanted = false
    void store.remove(KEY)
  }
  page.addEventListener('abort', forget, { once: true })
  return forget
}
