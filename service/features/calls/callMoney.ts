import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { VIDEO_DISCOUNT_LEVEL, VOICE_DISCOUNT_LEVEL } from '../intimacy/privileges'
import type { OngoingCall } from './OngoingCalls'

const MINUTE = 60_000
/** How much later than a minute its price is due, in ms: whoever hangs up in time is heard a little later. */
const GRACE = 2000

/**
 * Who pays whom for a call, and how many coins a minute: a man pays a woman, otherwise the caller pays the other.
 * `discount` names what has lowered the price; "" for nothing.
 */
export function priceOf(world: World, caller: Person, receiver: Person, isVideo: boolean) {
  const payer = caller.sex === 'Female' && receiver.sex === 'Male' ? receiver : caller
  const earner = payer === caller ? receiver : caller
  const { name: discount, percent } = discountFor(world, payer, earner, isVideo)
  const price = Math.ceil(((isVideo ? earner.videoPrice : earner.voicePrice) * percent) / 100)
  return { payer, earner, price, discount }
}

/** The largest discount that the payer has; two don't add up. */
function discountFor(world: World, payer: Person, earner: Person, isVideo: boolean) {
  if (isVideo && payer.vip) return { name: '会员8折', percent: 80 }
  const { level } = relations(world).between(payer.id, earner.id)
  return level >= (isVideo ? VIDEO_DISCOUNT_LEVEL : VOICE_DISCOUNT_LEVEL)
    ? { name: '亲密9折', percent: 90 }
    : { name: '', percent: 100 }
}

/** When the next minute has to be paid for, in ms since the epoch. */
function nextPayment({ acceptedAt, freeSeconds, paidMinutes }: OngoingCall): number {
  const covered = freeSeconds * 1000 + paidMinutes * MINUTE
  return (acceptedAt ?? 0) + (covered && covered + GRACE)
}

/**
 * Takes the price of each minute once both were there after its beginning, by the service's clock alone. Gives false
 * when the coins have run out. Tells the two when the payer can't pay the next minute, and when the payer can again.
 */
export function takeDueCoins(world: World, call: OngoingCall): boolean {
  const { payer, earner, price, isVideo, lastSeen } = call
  const { ledger, im } = world
  // Nobody pays before the two have met.
  if (lastSeen.size < 2) return true
  const seenTogether = Math.min(...lastSeen.values())
  while (nextPayment(call) <= seenTogether) {
    // People who live in the service never run out of coins.
    if (payer.phone === null && ledger.coinsOf(payer.id) < price)
      ledger.add(payer.id, '充值', { coins: 9999 })
    if (!ledger.pay(payer.id, price, isVideo ? '视频通话' : '语音通话', earner.id)) return false
    call.paidMinutes++
    call.totalCoins += price
    call.earned += ledger.earn(earner.id, price, '通话收益', payer.id)
    const left = { callId: call.id, userIds: [payer.id], totalBeans: ledger.coinsOf(payer.id) }
    if (price > 0) im.push(payer.id, 'NetCallDeductBeans', left)
  }
  remind(world, call)
  return true
}

function remind(world: World, call: OngoingCall): void {
  const { payer, earner, price } = call
  const isShort = payer.phone !== null && world.ledger.coinsOf(payer.id) < price
  if (isShort === call.isShort) return
  call.isShort = isShort
  const duration = isShort ? Math.ceil((nextPayment(call) - world.now()) / 1000) : 0
  const reminder = { callId: call.id, duration, enough: isShort ? 'False' : 'True' }
  const tips = isShort ? '充值后可继续通话' : ''
  world.im.push(payer.id, 'NetCallBalanceRemind', {
    ...reminder,
    tips,
    freeUser: 'False',
    userIds: [payer.id],
  })
  world.im.push(earner.id, 'NetCallFreeBalanceRemind', {
    ...{ ...reminder, tips: '', freeUser: 'True', userIds: [earner.id] },
  })
}
