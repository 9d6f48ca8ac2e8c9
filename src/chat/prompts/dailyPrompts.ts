import { dayText } from '~/core/calendar'
import { isFemaleGender } from '~/core/gender'
import { KeyValueStore, readStoredSex } from '~/core/KeyValueStore'
import { DISPLAY } from '~/im/models/ChatMessage'
import type { TplBean } from '~/im/models/TplBean'
import type { Chat } from '../state/Chat'
import { insertNotice, notices } from './notices'

const CLOSE_FRIENDS_LEVEL = 4

/** Tells the user whether the other side is a verified person, once a day in each conversation. */
export async function promptPeerRealPerson(chat: Chat): Promise<void> {
  const { detail, messages } = chat.state
  if (!detail?.intimate || detail.tipsInfo) return
  const key = `tips_attention_${chat.targetId}`
  if (wasShownToday(key)) return
  const hasTalked = messages.some(
    ({ displayKind }) => displayKind === DISPLAY.peer || displayKind === DISPLAY.own,
  )
  if (!hasTalked || detail.intimate.intimateLevel >= CLOSE_FRIENDS_LEVEL) return
  const notice = detail.friendUser.headRealPeople ? notices.peerVerified() : notices.peerNotVerified()
  const last = messages.at(-1)
  if (last?.type === 'SystemMessage' && (last.content as TplBean | null)?.textTouch === notice.textTouch) {
    return
  }
  await showToday(chat, key, notice)
}

/**
 * Tells women once a day that answers earn money, and asks them to verify their portrait or to complete their profile.
 */
export async function promptOwnProfile(chat: Chat): Promise<void> {
  const { detail } = chat.state
  if (!detail || !isFemaleGender(readStoredSex())) return
  if (!detail.user.headRealPeople) {
    await showToday(chat, 'tips_real_head_notice', notices.ownRealPerson())
  } else if (!detail.user.completeBaseInfo) {
    await showToday(chat, 'tips_complete_info_notice', notices.ownProfile())
  }
}

const wasShownToday = (key: string) => KeyValueStore.current.readString(key) === dayText(new Date())

async function showToday(chat: Chat, key: string, notice: TplBean): Promise<void> {
  if (wasShownToday(key)) return
  await KeyValueStore.current.write(key, dayText(new Date()))
  if (!chat.signal.aborted) await insertNotice(chat.sender, notice)
}
