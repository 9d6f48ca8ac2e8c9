import { buildSettings } from '~/core/buildSettings'
import { perUser, userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import { type KeptGreeting, keptGreetings } from './keptGreetings'
import { payForGreeting } from './payForGreeting'
import { sendStrikeUpGreeting } from './sendStrikeUpGreeting'

const running = perUser(() => new Set<string>())

/**
 * Sends the greetings whose payment was never answered, to those of these people whom the user has greeted as the service
 * says. Only then asking again costs nothing: a request that never arrived would take coins without a tap.
 */
export function finishGreetings(
  people: readonly { readonly userId: number; readonly greeted: boolean | null }[],
): void {
  if (!buildSettings.chargesOnce) return
  const greeted = new Set(people.filter((one) => one.greeted).map(({ userId }) => userId))
  for (const greeting of keptGreetings.mine()) {
    if (greeting.content || !greeted.has(greeting.receiver.userId) || running().has(greeting.id)) continue
    const underWay = running().add(greeting.id)
    void finish(greeting)
      .catch((error) => log.error('搭讪消息补发失败', error))
      .finally(() => underWay.delete(greeting.id))
  }
}

async function finish(greeting: KeptGreeting): Promise<void> {
  const { signal } = userScope
  const turn = new AbortController()
  await keptGreetings.takeTurn(greeting, AbortSignal.any([signal, turn.signal]))
  try {
    const now = await keptGreetings.readAnew(greeting)
    if (signal.aborted) return
    if (!now) await keptGreetings.remove(greeting)
    else if (now.content) await sendStrikeUpGreeting(now, now.content)
    else await payForGreeting(now, signal)
  } finally {
    turn.abort()
  }
}
