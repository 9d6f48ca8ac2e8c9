import { type ChatBackground, chatBackgrounds, drawChatBackground } from '../../../art/people/chatBackground'
import type { StoredObject } from '../../ObjectStore'
import { filmOf } from '../../people/films'
import type { Person } from '../../people/Person'
import { takePhoto } from '../../people/takePhoto'

/** How many pixels of the picture stand for one of the drawing: phones have fine screens. */
const SHARP = 2

/** Of so many chats one has a film behind it, and one the blurred picture of a place. */
const KINDS = 6

/** What lies behind the chat of two people; the same for each of them. */
export function backgroundOf(me: Person, friend: Person) {
  const [elder = me, younger = friend] = [me, friend].sort((a, b) => a.id - b.id)
  const pair = elder.id + younger.id
  if (pair % KINDS === 1) return { bgType: 'Mp4', url: filmOf(younger, 1).video }
  if (pair % KINDS === 2) return { bgType: 'Img', url: `people/${younger.id}/photo-1.jpg` }
  const names = Object.keys(chatBackgrounds)
  // The type `Animation` shows a picture unblurred.
  return { bgType: 'Animation', url: `chat/${names[pair % names.length]}.jpg` }
}

export function photographBackground(name: string): Promise<StoredObject> | null {
  if (!Object.hasOwn(chatBackgrounds, name)) return null
  return takePhoto(drawChatBackground(name as ChatBackground), SHARP)
}
