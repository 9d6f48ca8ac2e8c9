import { NetCallPrice, NetCallPriceInfo } from '~/call/models/NetCallPriceInfo'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { priceOf } from './callMoney'

type CallType = 'Video' | 'Voice'

const freeCallsHad = perWorld(() => new Set<string>())
const pair = (caller: Person, friend: Person) => `${caller.id} ${friend.id}`

/** The price that a caller has read last, by both users and the type of the call. */
const pricesRead = perWorld(() => new Map<string, number>())

/** Whether a call would cost the caller more than they have read: whoever is called can change the price meanwhile. */
export function isDearerThanRead(world: World, caller: Person, friend: Person, type: CallType): boolean {
  const { payer, price } = priceOf(world, caller, friend, type === 'Video')
  const read = pricesRead(world).get(`${pair(caller, friend)} ${type}`)
  return payer === caller && read !== undefined && price > read
}

const isCalledForFree = ({ id, kind, hasPast }: Person): boolean =>
  hasPast && kind === 'human' && new SeededRandom(id * 7).chance(0.25)

/** Whether the first minute of a video call costs nothing: some people can be called so, once each. */
export const mayCallForFree = (world: World, caller: Person, friend: Person): boolean =>
  isCalledForFree(friend) &&
  priceOf(world, caller, friend, true).payer === caller &&
  !freeCallsHad(world).has(pair(caller, friend))

export const rememberFreeCall = (world: World, caller: Person, friend: Person): void =>
  void freeCallsHad(world).add(pair(caller, friend))

/** The ways to call a person; "All" offers voice and video. */
export function pricesFor(world: World, me: Person, friend: Person, wanted: string): NetCallPriceInfo {
  const types = (['Video', 'Voice'] as const).filter((type) => wanted === 'All' || wanted === type)
  const isFree = mayCallForFree(world, me, friend)
  const paysMyself = priceOf(world, me, friend, true).payer === me
  return NetCallPriceInfo.make({
    beans: world.ledger.coinsOf(me.id),
    callType: wanted,
    headImg: friend.headPic,
    priceList: [
      ...types.map((type) =>
        takesCalls(friend, type)
          ? callOption(world, me, friend, type, isFree)
          : invitation(type, '对方暂不接听'),
      ),
      ...(world.isOnline(friend) ? [] : types.filter((type) => takesCalls(friend, type)).slice(0, 1)).map(
        (type) => invitation(type, '对方不在线'),
      ),
      ...(me.vip || !paysMyself ? [] : [membership]),
    ],
  })
}

function callOption(
  world: World,
  me: Person,
  friend: Person,
  callType: CallType,
  isFree: boolean,
): NetCallPrice {
  const { payer, price, discount } = priceOf(world, me, friend, callType === 'Video')
  pricesRead(world).set(`${pair(me, friend)} ${callType}`, price)
  return NetCallPrice.make({
    callType,
    action: 'Call',
    title: callType === 'Video' ? '视频通话' : '语音通话',
    desc: payer === me ? `${price}金币/分钟` : '对方付费',
    tips: payer === me ? discount : '',
    ...(isFree && { freeTime: true, tips: '首分钟免费', tipsColor: '#fe4335' }),
  })
}

const takesCalls = ({ takesVideoCalls, takesVoiceCalls }: Person, type: CallType) =>
  type === 'Video' ? takesVideoCalls : takesVoiceCalls

/** The choice for a kind of call that the friend doesn't take: the chat opens, to ask for a call. */
const invitation = (callType: CallType, desc: string): NetCallPrice =>
  NetCallPrice.make({
    callType,
    action: 'Invite',
    title: callType === 'Video' ? '邀请视频' : '邀请语音',
    desc,
  })

const membership = NetCallPrice.make({
  action: 'Touch',
  pic: 'helper/vip.svg',
  title: '会员特权',
  desc: '畅聊更优惠',
  touchType: 'OpenVip',
  touchValue: 'NetCall',
})
