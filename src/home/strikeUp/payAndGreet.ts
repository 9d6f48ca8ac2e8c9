import { perUser, userScope } from '~/core/userScope'
import { imManager, NOT_CONNECTED } from '~/im/connection/IMManager'
import type { ChatUser } from '~/im/models/ChatUser'
import { markStruckUp } from '../lists/homeLists'
import { keptGreetings } from './keptGreetings'
import { payForGreeting } from './payForGreeting'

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
  const underWay = running()
  if (underWay.has(userId)) return { outcome: 'dropped' }
  if (imManager.isRefused) return { outcome: 'failed', message: NOT_CONNECTED }
  underWay.add(userId)
  const turn = new AbortController()
  try {
    const greeting = await keptGreetings.begin(receiver)
    if (signal.aborted) return { outcome: 'dropped' }
    void keptGreetings.takeTurn(greeting, turn.signal)
    const result = await payForGreeting(greeting, signal)
    if (signal.aborted) return { outcome: 'dropped' }
    if (!result.success) return { outcome: 'failed', message: result.message?.trim() ?? '' }
    markStruckUp(userId)
    return { outcome: 'done' }
  } finally {
    turn.abort()
    underWay.delete(userId)
  }
}
