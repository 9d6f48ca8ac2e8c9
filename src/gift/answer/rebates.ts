import { type Json, type JsonMap, parseInt, parseString } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { Notifier } from '~/core/Notifier'
import { sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import { eventBus } from '~/im/events/eventBus'
import { contentOf } from '~/im/models/ChatMessage'
import { isAiRobotUserId, myUserId } from '~/im/userIds'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'
import { giftEvents } from '../giftEvents'
import { LiveGiftDto } from '../models/GiftInfoBeans'

/** Coins that came with somebody's gifts, with which the user can return the last of them. */
export interface Rebate {
  readonly id: string
  /** The id of the person who sent the gift; the chat with them tells of the coins. "" until the gift is there. */
  readonly giverId: string
  readonly awardBeans: number
  readonly gift: LiveGiftDto
}

/** How long the coins that no gift has followed wait for one; then they belong to an earlier gift. */
const GIFT_MS = 3000

const waiting = new KeptList('gift_rebates', '回赠提示保存失败')

/**
 * The rebates that the user hasn't seen yet. Each waits until the user sees the chat with its giver, also over the
 * app's end.
 */
class Rebates extends Notifier<readonly Rebate[]> {
  readonly #owner = myUserId()

  constructor() {
    super([])
    this.publish(waiting.entries.flatMap((kept) => (kept.owner === this.#owner ? readRebate(kept) : [])))
  }

  /** Adds a rebate to what waits from its giver: whoever sends many gifts would lay as many dialogs over the chat. */
  add(giverId: string, awardBeans: number, gift: LiveGiftDto): Rebate {
    const before = giverId ? this.state.find((one) => one.giverId === giverId) : undefined
    const rebate = {
      id: before?.id ?? randomId(),
      giverId,
      awardBeans: awardBeans + (before?.awardBeans ?? 0),
      gift,
    }
    this.publish([...this.state.filter((one) => one !== before), rebate])
    void waiting.add({ ...rebate, owner: this.#owner, gift: LiveGiftDto.write(gift) })
    return rebate
  }

  /** Says whose gift has brought coins that were without a giver until now. */
  give(giverId: string, which: (one: Rebate) => boolean): void {
    const early = this.state.find((one) => one.giverId === '' && which(one))
    if (!early || !giverId) return
    this.add(giverId, early.awardBeans, early.gift)
    this.remove(early)
  }

  remove({ id }: Rebate): void {
    this.publish(this.state.filter((one) => one.id !== id))
    void waiting.remove(id)
  }
}
export const rebates = perUser(() => new Rebates())

function readRebate({ id, giverId, awardBeans, gift }: JsonMap): Rebate | [] {
  const returned = readGift(gift)
  const texts = { id: parseString(id), giverId: parseString(giverId) }
  return returned ? { ...texts, awardBeans: parseInt(awardBeans), gift: returned } : []
}

/**
 * Collects the rebates that the service announces. The service does not say whose gift a rebate belongs to. A companion's
 * gift names it. Otherwise it is the next such gift, since the giver's app often sends its message only after the service
 * has told of the coins; where none comes, it is the last person who has sent such a gift, or any gift.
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
      rebates().give(lastGiver, (one) => one.gift.chatGiftId === gift.giftId)
    },
    { signal },
  )
  giftEvents.listen(
    {
      async RebateGift(award, sender) {
        const gift = readGift(award.gift)
        if (!gift) return log('RebateGift without a gift')
        const companion = isAiRobotUserId(String(sender)) ? String(sender) : ''
        const rebate = rebates().add(companion, award.awardBeans, gift)
        if (companion) return
        await sleep(GIFT_MS, signal)
        rebates().give(givers.get(gift.chatGiftId) || lastGiver, (one) => one === rebate)
      },
    },
    { signal },
  )
}

function readGift(gift: Json | undefined): LiveGiftDto | null {
  try {
    return gift ? LiveGiftDto.read(gift) : null
  } catch (error) {
    log.error('RebateGift is unreadable', error)
    return null
  }
}
