import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { eventBus } from '~/im/events/eventBus'
import { contentOf } from '~/im/models/ChatMessage'
import { isAiRobotUserId } from '~/im/userIds'
import { log } from '~/platform/log'
import { giftEvents, type RebateGiftAwardBean } from '../giftEvents'
import { LiveGiftDto } from '../models/GiftInfoBeans'

/** Coins that came with a gift, so that the user can return it. */
export interface Rebate {
  /** Whose chat it belongs to. */
  readonly giverId: string
  readonly awardBeans: number
  readonly gift: LiveGiftDto
}

/** Each waits until the user sees the chat with its giver. */
export const rebates = perUser(() => new Value<readonly Rebate[]>([]))

/**
 * The service does not say whose gift it was: a companion tells it himself, else it was whoever has sent such a gift
 * last, or any.
 */
export function collectRebates(signal: AbortSignal): void {
  const givers = new Map<number, string>()
  let lastGiver = ''
  eventBus.subscribe(
    'privateMessage',
    (message) => {
      const gift = contentOf(message, 'Gift')
      if (!gift) return
      lastGiver = message.sdkMessage.targetId
      givers.set(gift.giftId, lastGiver)
    },
    { signal },
  )
  giftEvents.listen(
    {
      RebateGift(award, sender) {
        const gift = giftOf(award)
        const companion = isAiRobotUserId(String(sender)) && String(sender)
        const giverId = companion || givers.get(gift?.chatGiftId ?? 0) || lastGiver
        if (!giverId || !gift) return log('RebateGift without a gift or its giver')
        rebates().set([...rebates().state, { giverId, awardBeans: award.awardBeans, gift }])
      },
    },
    { signal },
  )
}

function giftOf({ gift }: RebateGiftAwardBean): LiveGiftDto | null {
  try {
    return gift && LiveGiftDto.read(gift)
  } catch (error) {
    log.error('RebateGift is unreadable', error)
    return null
  }
}
