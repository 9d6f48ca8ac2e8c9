import { perUser, userScope } from '~/core/userScope'
import type { ChatUser } from '~/im/models/ChatUser'
import { homeApi } from '../homeApi'
import { markStruckUp } from '../lists/homeLists'
import { sendStrikeUpGreeting } from './sendStrikeUpGreeting'

/** `dropped`: the same person is being greeted already, and that run will tell how it ended. */
export type StrikeUp =
  | { readonly outcome: 'done' }
  | { readonly outcome: 'failed'; readonly message: string }
  | { readonly outcome: 'dropped' }

const running = perUser(() => new Set<number>())

/**
 * Pays for the first greeting to somebody and sends it. One person is greeted once at a time, from wherever,
 * and is marked in all home lists. Rejects when the request fails.
 */
export async function strikeUp(receiver: ChatUser): Promise<StrikeUp> {
  const { userId } = receiver
  const { signal } = userScope
  const inFlight = running()
  if (inFlight.has(userId)) return { outcome: 'dropped' }
  inFlight.add(userId)
  try {
    const result = await homeApi.requestChatUp({ friendId: String(userId) })
    // After a logout there is nobody left to show it to or to send it from.
    if (signal.aborted) return { outcome: 'dropped' }
    if (!result.success) return { outcome: 'failed', message: result.message?.trim() ?? '' }
    markStruckUp(userId)
    void sendStrikeUpGreeting(receiver, result.content)
    return { outcome: 'done' }
  } finally {
    inFlight.delete(userId)
  }
}
