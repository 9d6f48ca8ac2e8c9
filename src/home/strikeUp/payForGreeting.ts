import { ApiError } from '~/net/ApiError'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { homeApi } from '../homeApi'
import type { ChatUpResult } from './ChatUpResult'
import { type KeptGreeting, keptGreetings } from './keptGreetings'
import { sendStrikeUpGreeting } from './sendStrikeUpGreeting'

/**
 * Pays for a kept greeting and sends it. Rejects when the request fails. The greeting stays kept while nobody knows
 * whether it is paid for.
 */
export async function payForGreeting(greeting: KeptGreeting, session: AbortSignal): Promise<ChatUpResult> {
  const pay = () => homeApi.requestChatUp({ friendId: String(greeting.receiver.userId) })
  try {
    const result = await payAgainIfLost(pay, session)
    // If the sender has logged out meanwhile, the greeting goes out with the next login.
    if (result.success) void sendStrikeUpGreeting(greeting, result.content)
    else void keptGreetings.remove(greeting)
    return result
  } catch (error) {
    // A refusal that ends the login says nothing about an earlier request whose answer was lost.
    if (error instanceof ApiError && !session.aborted) void keptGreetings.remove(greeting)
    throw error
  }
}
