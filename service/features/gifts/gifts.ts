import { type JsonMap, parseInt } from '~/core/json'
import { GiftInfoBeans, LiveGiftDto } from '~/gift/models/GiftInfoBeans'
import { SendGiftResult } from '~/gift/models/SendGiftResult'
import { drawGift, isGiftPicture } from '../../../art/gifts/drawGift'
import { type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { type FileMaker, svg } from '../../files'
import { HttpError } from '../../http'
import { orderedPerson } from '../../orderedPerson'
import { receiverOf } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import type { World } from '../../world'
import { oncePerMessage } from '../chat/oncePerMessage'
import { allGifts, giftGroups } from './catalogue'
import { effectFile } from './effectFile'
import { giftTrade } from './GiftTrade'

/** Gifts between two people, and to AI companions. */
export const gifts = feature({
  endpoints: {
    'social/friend/chat/giftsInfo': ({ world, me, origin }) =>
      GiftInfoBeans.write(
        GiftInfoBeans.make({ giftGroupList: giftGroups(origin), beans: world.ledger.coinsOf(me.id) }),
      ),
    'social/friend/chat/gift': ({ body, origin }) => LiveGiftDto.write(giftOf(body.giftId, origin)),
    'social/friend/chat/sendGift': oncePerMessage((call) => sell(call, receiverOf(call, call.body.friendId))),
    'social/ai/robot/chat/sendGift': oncePerMessage((call) =>
      sell(call, receiverOf(call, call.body.robotId)),
    ),
  },
  files: { 'cdn/gifts/': (call) => drawFile(call) },
  start: (world) => {
    const deaf = world.on('messageSent', ({ from, to, content }) => giftTrade(world).hear(from, to, content))
    return () => {
      deaf()
      giftTrade(world).stop()
    }
  },
  orders: { gift: orderGift },
  help: (url) => `Gifts
  Whoever has too few coins is offered more. People who live here return some gifts.
  curl -d '{"gift":"玫瑰","from":"10001","to":"13800000001"}' ${url}control
      a gift of somebody who lives here; "count" for several pieces, "rebate":true for coins on top`,
})

function giftOf(id: unknown, origin = ''): LiveGiftDto {
  const gift = allGifts(origin).find(({ chatGiftId }) => chatGiftId === parseInt(id))
  if (!gift) throw refuse(CODE.badRequest, '礼物已下架')
  return gift
}

function sell({ world, me, body }: Call, to: Person): JsonMap {
  const gift = giftOf(body.chatGiftId)
  const count = parseInt(body.count)
  if (count < 1 || count > 1314) throw refuse(CODE.badRequest, '礼物数量无效')
  if (to.kind === 'official' || blocks(world).between(me.id, to.id)) {
    throw refuse(CODE.badRequest, '对方暂时不能收礼物')
  }
  const coins = gift.beans * count
  const missing = coins - world.ledger.coinsOf(me.id)
  if (missing > 0) throw refuse(1011, String(missing))
  world.ledger.pay(me.id, coins, `送出${gift.giftName}`, to.id)
  const presentCash = giftTrade(world).give({ from: me, to, gift, count })
  const { giftName, pic: giftPic, giftUnit, specialParams } = gift
  return SendGiftResult.write(
    SendGiftResult.make({
      beans: world.ledger.coinsOf(me.id),
      consumeBeans: coins,
      giftInfo: { giftName: giftName ?? '', giftPic, count, giftUnit, specialParams },
      alertMsg: coins >= 500 ? `${giftName}已送达，亲密度+${coins}` : '',
      presentCash,
    }),
  )
}

const drawFile: FileMaker = (call) => {
  const [name = '', type] = call.name.split('.')
  if (call.name === 'more.svg') return svg(more)
  if (!isGiftPicture(name)) return null
  if (type !== 'webp') return svg(drawGift(name))
  return effectFile(name)(call)
}

const more =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 45 25" width="135" height="75"><rect width="45" height="25" rx="12.5" fill="#fff" fill-opacity=".25"/><text x="22.5" y="17" fill="#fff" font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, sans-serif" font-size="12" font-weight="700" text-anchor="middle">去看看</text></svg>'

function orderGift({ gift: name, from, to, count = 1, rebate }: JsonMap, world: World): void {
  const gift = allGifts().find(({ giftName }) => giftName === name)
  if (!gift) throw new HttpError(400, `The gifts are ${allGifts().map(({ giftName }) => giftName)}`)
  const giving = { from: orderedPerson(world, from), to: orderedPerson(world, to), gift }
  giftTrade(world).giveAsResident(
    { ...giving, count: parseInt(count) },
    rebate === undefined ? undefined : rebate === true,
  )
}
