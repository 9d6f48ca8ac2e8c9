import { perUser, userScope } from '~/core/userScope'
import type { ChatUser } from '~/im/models/ChatUser'
import { myUserId } from '~/im/userIds'
import { homeApi } from '../homeApi'
import { markStruckUp } from '../lists/homeLists'
import { sendStrikeUpGreeting } from './sendStrikeUpGreeting'

/** `dropped`: another greeting to the same person is under way, and its caller tells the user how it ends. */
export type GreetingResult =
  | { readonly outcome: 'done' }
  | { readonly outcome: 'failed'; readonly message: string }
  | { readonly outcome: 'dropped' }

const running = perUser(() => new Set<number>())

/**
 * Pays for the first greeting to somebody and sends it. One person is greeted once at a time, from wherever,
 * and is marked in all home lists. Rejects when the request fails.
 */
export async function payAndGreet(receiver: ChatUser): Promise<GreetingResult> {
  const { userId } = receiver
  const { signal } = userScope
  const sender = myUserId() ?? 0
  const underWay = running()
  if (underWay.has(userId)) return { outcome: 'dropped' }
  underWay.add(userId)
  try {
    const result = await homeApi.requestChatUp({ friendId: String(userId) })
    // The greeting is paid for: if the sender has logged out meanwhile, it goes out with the next login.
    if (result.success) void sendStrikeUpGreeting(receiver, result.content, sender)
    if (signal.aborted) return { outcome: 'dropped' }
    if (!result.success) return { outcome: 'failed', message: result.message?.trim() ?? '' }
    markStruckUp(userId)
    return { outcome: 'done' }
  } finally {
    underWay.delete(userId)
  }
}
