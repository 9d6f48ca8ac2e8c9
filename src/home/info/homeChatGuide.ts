import { isFemaleGender } from '~/core/gender'
import { KeyValueStore, readStoredSex } from '~/core/KeyValueStore'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

const SHOWN = 'home_guide_chat_shown'

/** Whether the bubble is shown that tells women how to begin a chat: until they have tapped it once. */
export const homeChatGuideVisibleProvider = perUser(
  () => new Value(isFemaleGender(readStoredSex()) && !KeyValueStore.current.readBool(SHOWN)),
)

export async function dismissHomeChatGuide(): Promise<void> {
  if (!homeChatGuideVisibleProvider().state) return
  homeChatGuideVisibleProvider().set(false)
  await KeyValueStore.current.write(SHOWN, true).catch(() => {})
}
