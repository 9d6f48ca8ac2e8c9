import {
  ChatRiskInfo,
  GoldExpendIconVo,
  type MessageDetailModel,
  RedPacketRain,
} from '~/chat/models/MessageDetailModel'
import { isJsonMap, type Json, type JsonMap } from '~/core/json'
import { AdItem } from '~/im/models/ChatHomeInfo'
import type { Call } from '../../call'
import { HttpError } from '../../http'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import { perWorld } from '../../world'
import { areCp } from '../intimacy/cpTasks'
import { FONTS } from '../share/drawing'
import { coinPacks } from '../wallet/coinPacks'

/** From this level of intimacy on two people are no strangers any more. */
const FRIENDS_LEVEL = 3
const FEW_COINS = 100
/** The largest share of coins that a pack gives on top, in percent. */
const MOST_GIVEN = Math.max(
  ...coinPacks.map(({ coins, given }) => Math.floor((100 * given) / (coins - given))),
)

/** What a chat shows around its messages: adverts, offers, hints. */
export function surroundingsOf({ world, me, origin }: Call, friend: Person): Partial<MessageDetailModel> {
  if (friend.kind !== 'human') return {}
  const { level } = relations(world).between(me.id, friend.id)
  const advert = (name: string, adTitle: string) =>
    AdItem.make({
      adTitle,
      resUrl: `chat/${name}.svg`,
      touchType: 'ACTION_URL',
      touchValue: `${origin}web/${name}.html`,
    })
  return {
    cp: areCp(level),
    riskInfo:
      level < FRIENDS_LEVEL
        ? ChatRiskInfo.make({
            content: '凡是提到转账、投资、代充、刷单的都是诈骗，请不要离开平台聊天，谨防上当',
            detailPic: `${origin}cdn/wallet/fraud.svg`,
            detailUrl: `${origin}web/help/fraud.html`,
          })
        : null,
    adList: level < FRIENDS_LEVEL ? [] : [advert('party', '灯会'), advert('invite', '邀请好友')],
    redPacketRain: areCp(level)
      ? RedPacketRain.make({ bubbleText: '领金币', touchType: 'Url', touchValue: `${origin}web/party.html` })
      : null,
    goldExpendIconVo:
      me.sex === 'Male' && world.ledger.coinsOf(me.id) < FEW_COINS
        ? GoldExpendIconVo.make({
            picUrl: 'chat/offer.svg',
            type: true,
            bottomContent: '充值多送金币',
            touchType: 'Recharge',
            touchValue: 'Chat',
          })
        : null,
  }
}

/** What `/control` has ordered for the chats with a person, by the person's id. */
export const orderedSurroundings = perWorld(() => new Map<number, JsonMap>())

export function mapOrdered(order: Json | undefined): JsonMap {
  if (!isJsonMap(order)) throw new HttpError(400, '"chat" takes the fields of a chat: {"cp":"True"}')
  return order
}

const label = (x: number, y: number, size: number, text: string) =>
  `<text x="${x}" y="${y}" font-size="${size}" font-weight="700" fill="#fff" text-anchor="middle" font-family="${FONTS}">${text}</text>`

const advertPicture = (from: string, to: string, sign: string, words: readonly [string, string]) =>
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 68" width="240" height="272">' +
  `<defs><linearGradient id="g" x2="0.4" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>` +
  `<rect width="60" height="68" fill="url(#g)"/><circle cx="48" cy="8" r="18" fill="#fff" opacity=".16"/>${sign}` +
  `${label(30, 49, 12, words[0])}${label(30, 62, 9, words[1])}</svg>`

/** The pictures of the adverts above, by name. */
export const surroundingPictures: Readonly<Record<string, () => string>> = {
  party: () =>
    advertPicture(
      '#FF7A59',
      '#E0245E',
      '<ellipse cx="30" cy="21" rx="12" ry="10" fill="#FFD84D"/><path d="M30 8v3M30 31v6M24 12v18M36 12v18" stroke="#E0245E" stroke-width="1.500"/>',
      ['灯会', '赢金币'],
    ),
  invite: () =>
    advertPicture(
      '#8B6CFF',
      '#5B49DE',
      '<circle cx="23" cy="16" r="6" fill="#fff"/><circle cx="38" cy="16" r="6" fill="#FFD84D"/><path d="M12 33a11 10 0 0 1 22 0z" fill="#fff"/><path d="M27 33a11 10 0 0 1 22 0z" fill="#FFD84D"/>',
      ['邀好友', '领金币'],
    ),
  offer: () =>
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 90 90" width="270" height="270">' +
    '<defs><radialGradient id="c" cx=".38" cy=".32"><stop stop-color="#FFF0A8"/><stop offset="1" stop-color="#FFB21E"/></radialGradient></defs>' +
    '<circle cx="25" cy="50" r="14" fill="url(#c)" stroke="#E08A00" stroke-width="1.500"/><circle cx="64" cy="52" r="16" fill="url(#c)" stroke="#E08A00" stroke-width="1.500"/>' +
    '<circle cx="44" cy="38" r="25" fill="url(#c)" stroke="#E08A00" stroke-width="2"/>' +
    `<text x="44" y="44" font-size="17" font-weight="800" fill="#C24E00" text-anchor="middle" font-family="${FONTS}">+${MOST_GIVEN}%</text></svg>`,
}
