import type { Login } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { keptPayments } from '~/wallet/pay/keptPayments'
import { billedCall } from './call/billedCall'
import { CARD_GOODS } from './chatCard/cardGoods'

/**
 * Looks each minute whether the user pays for a call with a companion in which nobody is any more. Goes on to wait for
 * cards that were paid for just before the page was loaded anew.
 */
export function start({ signal }: Login): void {
  const look = async () => {
    if (!billedCall.exists()) return
    const { aiVoiceCall } = await import('./call/AiVoiceCallSession')
    if (!signal.aborted) await aiVoiceCall().endLeftCall()
  }
  moments.heartbeat.add(look, { signal })
  unawaited(awaitCards(signal), (error) => log.error('Earlier cards are not awaited', error))
}

async function awaitCards(signal: AbortSignal): Promise<void> {
  const cards = keptPayments.mine().filter(({ goods }) => goods.startsWith(CARD_GOODS))
  if (cards.length === 0) return
  const robotIds = new Set(cards.map(({ goods }) => Number(goods.slice(CARD_GOODS.length))))
  const { chatCards } = await import('./chatCard/AiChatCardNotifier')
  if (signal.aborted) return
  await Promise.all([...robotIds].map((robotId) => chatCards(robotId).payments.resume()))
}
