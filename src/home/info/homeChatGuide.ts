import { isFemaleGender } from '~/core/gender'
import { KeyValueStore, readStoredSex } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { nearbyListProvider } from '../lists/homeLists'

const SHOWN = 'home_guide_chat_shown'

/** A bubble that shows women how to begin a chat, until they have tapped it once. */
export const homeChatGuideVisibleProvider = perUser(() => new Value(false))

/** Shows the guide as soon as there is somebody to greet. */
export function startHomeChatGuide(signal: AbortSignal): void {
  if (!isFemaleGender(readStoredSex()) || KeyValueStore.current.readBool(SHOWN)) return
  const show = () => {
    if (nearbyListProvider().state.items.length === 0) return
    stop()
    homeChatGuideVisibleProvider().set(true)
  }
  const stop = nearbyListProvider().subscribe(show)
  signal.addEventListener('abort', stop, { once: true })
  show()
}

export async function dismissHomeChatGuide(): Promise<void> {
  if (!homeChatGuideVisibleProvider().state) return
  homeChatGuideVisibleProvider().set(false)
  await KeyValueStore.current.write(SHOWN, true).catch(() => {})
}
