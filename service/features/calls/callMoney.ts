import type { Person } from '../../people/Person'
import type { World } from '../../world'
import type { OngoingCall } from './OngoingCalls'

const MINUTE = 60_000

/** Who pays whom for a call, and how much a minute: a man pays a woman, otherwise the caller pays the other. */
export function priceOf(caller: Person, receiver: Person, isVideo: boolean) {
  const payer = caller.sex === 'Female' && receiver.sex === 'Male' ? receiver : caller
  const earner = payer === caller ? receiver : caller
  return { payer, earner, price: isVideo ? earner.videoPrice : earner.voicePrice }
}

/** When the next minute has to be paid for, in ms since the epoch. */
const nextPayment = ({ acceptedAt, freeSeconds, paidMinutes }: OngoingCall): number =>
  (acceptedAt ?? 0) + freeSeconds * 1000 + paidMinutes * MINUTE

/**
 * Takes the price of each minute when the minute begins, by the service's clock alone. Gives false when the coins have
 * run out. Tells the two when the payer can't pay the next minute, and when the payer can again.
 */
export function takeDueCoins(world: World, call: OngoingCall): boolean {
  const { payer, earner, price, isVideo } = call
  const { ledger, im } = world
  while (nextPayment(call) <= world.now()) {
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
