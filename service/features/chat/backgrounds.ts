import { type ChatBackground, chatBackgrounds, drawChatBackground } from '../../../art/people/chatBackground'
import type { Person } from '../../people/Person'

/** What lies behind a chat: both users see the same. "Animation" is the type that the app shows unblurred. */
export function backgroundOf(me: Person, friend: Person) {
  const names = Object.keys(chatBackgrounds)
  return { bgType: 'Animation', url: `chat/${names[(me.id + friend.id) % names.length]}.svg` }
}

export function drawBackground(file: string): string | null {
  const name = file.replace(/\.svg$/, '')
  return Object.hasOwn(chatBackgrounds, name) ? drawChatBackground(name as ChatBackground) : null
}
