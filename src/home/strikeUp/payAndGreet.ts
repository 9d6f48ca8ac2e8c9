import { perUser, userScope } from '~/core/userScope'
import type { ChatUser } from '~/im/models/ChatUser'
import { myUserId } from '~/im/userIds'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { homeApi } from '../homeApi'
import { markStruckUp } from '../lists/homeLists'
import { sendStrikeUpGreeting } from './sendStrikeUpGreeting'

/**
 * How a greeting has ended. `dropped` means that another greeting to the same person is under way, whose caller tells
 * the user how it ends, or that the user has logged out.
 */
export type GreetingResult =
  | { readonly outcome: 'done' }
  | { readonly outcome: 'failed'; readonly message: string }
  | { readonly outcome: 'dropped' }

const running = perUser(() => new Set<number>())

/**
 * Pays for the first greeting to a person, sends it, and marks the person in all home lists. Only one greeting to a
 * person runs at a time. Rejects when the request fails.
 */
export async function payAndGreet(receiver: ChatUser): Promise<GreetingResult> {
  const { userId } = receiver
  const { signal } = userScope
  const sender = myUserId() ?? 0
  const underWay = running()
  if (underWay.has(userId)) return { outcome: 'dropped' }
  underWay.add(userId)
  try {
    const pay = () => homeApi.requestChatUp({ friendId: String(userId) })
    // The answer may be lost after the coins were taken. Asking again is safe: each greeting is paid for once.
    const result = await askAgainIfLost(pay, () => signal.aborted)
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
