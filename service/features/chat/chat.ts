import { randomUUID } from 'node:crypto'
import { ChatSettingDetailInfo } from '~/chat/models/ChatSettingDetailInfo'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import { type JsonMap, parseInt } from '~/core/json'
import { RelationShipChargeInfo } from '~/social/paidRelation/paidRelation'
import { bodyText, type Call, CODE, refuse, uploadedKey } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { orderedPerson } from '../../orderedPerson'
import { chatPeerOf, friendOf, receiverOf } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { relations } from '../../people/relations'
import { priceOf } from '../calls/callMoney'
import { marriageIndexOf, resultPictures, wasMatched } from '../fate/fate'
import { growCloser } from '../intimacy/closeness'
import { cpTasks } from '../intimacy/cpTasks'
import { greetingTexts } from '../quickReplies/greetings'
import { acceptedMessages, deliverOnlyAccepted } from './AcceptedMessages'
import { photographBackground } from './backgrounds'
import { answerLikePeople } from './Chatter'
import { chatDetail } from './chatDetail'
import { chatMoney } from './chatMoney'
import { CHAT_WORDS, fraudTip, maskedText, refusals, refuseByText } from './chatWords'
import { oncePerMessage } from './oncePerMessage'
import { mapOrdered, orderedSurroundings, surroundingPictures, surroundingsOf } from './surroundings'

/** The private chat: what it shows of its two people, and the checks before each message. */
export const chat = feature({
  endpoints: {
    'social/friend/chat/basic': (call) => {
      const friend = chatPeerOf(call)
      const { world, me } = call
      const money = chatMoney(world)
      const detail = chatDetail(call, friend, {
        msgFee: money.priceOf(me, friend),
        voiceFee: priceOf(world, me, friend, false).price,
        videoFee: priceOf(world, me, friend, true).price,
        chargeRelationDesc: `${money.priceOf(me, friend)}金币/条`,
        marriageIndex: friend.kind === 'human' ? marriageIndexOf(me, friend) : '',
        showSystemReply: relations(world).between(me.id, friend.id).value === 0,
        quickReplyTextList: greetingTexts(world)
          .of(me.id)
          .filter(({ remainTimes }) => remainTimes !== 0),
        ...surroundingsOf(call, friend),
      })
      return { ...detail, ...orderedSurroundings(world).get(me.id) }
    },

    'social/friend/relation/charge': (call) => {
      const friend = friendOf(call, call.body.friendId)
      return RelationShipChargeInfo.write(chatMoney(call.world).termsOf(call.me, friend))
    },

    'social/friend/chat/detail': (call) => {
      const friend = friendOf(call, call.body.targetUserId)
      return ChatSettingDetailInfo.write(
        ChatSettingDetailInfo.make({
          blacklistSign: blocks(call.world).has(call.me.id, friend.id),
          friendId: friend.id,
          headPic: friend.headPic,
          nickname: friend.nickname,
          mySign: friend.signature,
          intimateLevel: relations(call.world).between(call.me.id, friend.id).level,
          chargeRelationDesc: '付费关系',
        }),
      )
    },

    'social/friend/chat/sendMsg': oncePerMessage((call) => {
      const friend = receiverOf(call, call.body.friendId)
      const text = bodyText(call, 'content')
      refuseByText(text)
      const isOnlyForSender = text.includes(CHAT_WORDS.onlySender)
      const answer = chargeMessage(call, friend, {
        resultCode: isOnlyForSender ? 'Only' : '',
        newContent: maskedText(text),
        tipsInfo: text.includes(CHAT_WORDS.money) ? fraudTip(call) : null,
      })
      greetingTexts(call.world).count(call.me.id, { replyId: parseInt(call.body.replyId), content: text })
      return answer
    }),
    'social/friend/chat/sendPic': oncePerMessage((call) => chargeFile(call, 'content')),
    'social/friend/chat/sendVoice': oncePerMessage((call) => chargeFile(call, 'filePath')),
    'social/friend/chat/sendDice': oncePerMessage((call) => chargeResult(call, /^[1-6]$/)),
    'social/friend/chat/sendFinger': oncePerMessage((call) =>
      chargeResult(call, /^(?:rock|paper|scissors)$/),
    ),

    'user/acct/data/checkRealName': () => null,
  },
  files: {
    'cdn/chat/': ({ name }) => {
      const [picture = '', type] = name.split('.')
      return type === 'jpg' ? photographBackground(picture) : svg(surroundingPictures[picture]?.() ?? null)
    },
  },
  orders: {
    chat: ({ chat, to }, world) =>
      void orderedSurroundings(world).set(orderedPerson(world, to).id, mapOrdered(chat)),
  },
  start: (world) => {
    const stops = [deliverOnlyAccepted(world), answerLikePeople(world)]
    return () => {
      for (const stop of stops) stop()
    }
  },
  help: (url) => `Chats
  Men pay for their messages to women after a few free ones. In a private chat one can also write
  #${Object.keys(refusals).join(', #')}    to be refused with that code
  ${CHAT_WORDS.masked}    for a text that comes back changed
  ${CHAT_WORDS.onlySender}    for a message that nobody else gets, at no cost
  ${CHAT_WORDS.money}    for a warning under the message
  Strangers are warned of fraud above the messages; friends see adverts, close friends a task and red packets, a
  man with few coins an offer of more. A woman's first paid message explains what red packets are. Some
  chats have a film behind them.
  curl -d '{"chat":{"goldExpendIconVo":{"picUrl":"chat/offer.svg","type":"False","bottomContent":"130"}},"to":"13800000002"}' ${url}control
      puts fields of "social/friend/chat/basic" into all chats of a user, the next time that they are opened:
      riskInfo, adList, redPacketRain, goldExpendIconVo, chatBg, showSystemReply …`,
})

/** Takes the price of a message. A message that is refused, or won't arrive, costs nothing. */
function chargeMessage(call: Call, friend: Person, more: Partial<SendMsgBean> = {}): JsonMap {
  const { world, me } = call
  const msgId = randomUUID()
  // Once accepted, a message could be sent at no cost as soon as the block is taken back.
  if (blocks(world).has(me.id, friend.id)) throw refuse(CODE.badRequest, '你已拉黑对方，取消拉黑后才能发消息')
  if (blocks(world).has(friend.id, me.id)) throw refuse(CODE.badRequest, '发送失败了')
  if (more.resultCode === 'Only') {
    return SendMsgBean.write(SendMsgBean.make({ ...more, msgId, beans: world.ledger.coinsOf(me.id) }))
  }
  const charge = chatMoney(world).chargeMessage(me, friend)
  if (!charge) throw refusals['1001']()
  const { coins, presentCash, receivedCash } = charge
  growCloser(world, me, friend, Math.max(1, coins))
  cpTasks(world).count(me, friend)
  return SendMsgBean.write(
    SendMsgBean.make({
      beans: world.ledger.coinsOf(me.id),
      consumeBeans: coins,
      presentCash,
      receivedCash,
      expiredText: presentCash && '过期',
      msgId,
      ...more,
    }),
  )
}

function chargeFile(call: Call, field: string): JsonMap {
  const key = uploadedKey(call, field)
  const friend = receiverOf(call, call.body.friendId)
  if (bodyText(call, 'sourceType') === 'MarriageResult' && wasMatched(call.world, call.me, friend)) {
    resultPictures(call.world).add(key)
    acceptedMessages(call.world).expect(call.me.id, friend.id, 'Pic', key)
    return SendMsgBean.write(SendMsgBean.make({ beans: call.world.ledger.coinsOf(call.me.id) }))
  }
  return chargeMessage(call, friend)
}

function chargeResult(call: Call, valid: RegExp): JsonMap {
  if (!valid.test(bodyText(call, 'content'))) throw refuse(CODE.badRequest, '结果无效')
  return chargeMessage(call, receiverOf(call, call.body.friendId))
}
