import { randomUUID } from 'node:crypto'
import { ChatSettingDetailInfo } from '~/chat/models/ChatSettingDetailInfo'
import { QuickReplyBean } from '~/chat/models/MessageDetailModel'
import { CpInfo, PrivateIntimateInfo, SingleIntimatePrivilege } from '~/chat/models/PrivateIntimateInfo'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import type { JsonMap } from '~/core/json'
import { IntimateBean } from '~/im/models/IntimateBean'
import { bodyText, type Call, CODE, refuse, uploadedKey } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { chatPeerOf, friendOf } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { drawBackground } from './backgrounds'
import { answerLikePeople } from './Chatter'
import { chatDetail, intimacyOf } from './chatDetail'
import { chatMoney } from './chatMoney'
import { CHAT_WORDS, fraudTip, maskedText, refusals, refuseByText } from './chatWords'
import { oncePerMessage } from './oncePerMessage'

/** The private chat: what it shows of the two, and the checks before each message. */
export const chat = feature({
  endpoints: {
    'social/friend/chat/basic': (call) => {
      const friend = chatPeerOf(call)
      const { world, me } = call
      const money = chatMoney(world)
      return chatDetail(call, friend, {
        msgFee: money.priceOf(me, friend),
        voiceFee: friend.voicePrice,
        videoFee: friend.videoPrice,
        chargeRelationDesc: `${money.priceOf(me, friend)}金币/条`,
        marriageIndex: friend.kind === 'human' ? `${60 + ((me.id * 7 + friend.id * 13) % 40)}%` : '',
        showSystemReply: relations(world).between(me.id, friend.id).value === 0,
        quickReplyTextList: quickReplies.map((content, i) =>
          QuickReplyBean.make({ content, replyId: i + 1 }),
        ),
      })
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
          chargeRelationDesc: `${chatMoney(call.world).priceOf(call.me, friend)}金币/条`,
        }),
      )
    },

    'social/friend/chat/intimate': (call) => {
      const friend = friendOf(call, call.body.friendId)
      const intimate = intimacyOf(call.world, call.me, friend)
      return PrivateIntimateInfo.write(
        PrivateIntimateInfo.make({
          intimate,
          cpInfo: CpInfo.make({
            intimateLevel: intimate.intimateLevel,
            openLevel: 6,
            tips: '亲密等级达到Lv.6可开启',
          }),
          privilegeList: privileges.map(([intimateLevel, privilege]) =>
            SingleIntimatePrivilege.make({
              intimateLevel,
              privilege,
              status: intimate.intimateLevel >= intimateLevel ? 'Open' : 'Close',
            }),
          ),
        }),
      )
    },

    'social/friend/chat/sendMsg': oncePerMessage((call) => {
      const friend = friendOf(call, call.body.friendId)
      const text = bodyText(call, 'content')
      refuseByText(text)
      const isOnlyForSender = text.includes(CHAT_WORDS.onlySender)
      return chargeMessage(call, friend, {
        resultCode: isOnlyForSender ? 'Only' : '',
        newContent: maskedText(text),
        tipsInfo: text.includes(CHAT_WORDS.money) ? fraudTip(call) : null,
      })
    }),
    'social/friend/chat/sendPic': oncePerMessage((call) => chargeFile(call, 'content')),
    'social/friend/chat/sendVoice': oncePerMessage((call) => chargeFile(call, 'filePath')),
    'social/friend/chat/sendDice': oncePerMessage((call) => chargeResult(call, /^[1-6]$/)),
    'social/friend/chat/sendFinger': oncePerMessage((call) =>
      chargeResult(call, /^(?:rock|paper|scissors)$/),
    ),

    'user/acct/data/checkRealName': () => null,
  },
  files: { 'cdn/chat/': ({ name }) => svg(drawBackground(name)) },
  start: answerLikePeople,
  help: () => `Chats
  Men pay for their messages to women after a few free ones. In a private chat one can also write
  #${Object.keys(refusals).join(', #')}    to be refused with that code
  ${CHAT_WORDS.masked}    for a text that comes back changed
  ${CHAT_WORDS.onlySender}    for a message that nobody else gets, at no cost
  ${CHAT_WORDS.money}    for a warning under the message`,
})

/** Takes the price of a message; a refused one, or one that won't arrive, costs nothing. */
function chargeMessage(call: Call, friend: Person, more: Partial<SendMsgBean> = {}): JsonMap {
  const { world, me } = call
  const msgId = randomUUID()
  if (more.resultCode === 'Only' || blocks(world).between(me.id, friend.id)) {
    return SendMsgBean.write(SendMsgBean.make({ ...more, msgId, beans: world.ledger.coinsOf(me.id) }))
  }
  const charge = chatMoney(world).chargeMessage(me, friend)
  if (!charge) throw refusals['1001']()
  const { coins, presentCash, receivedCash } = charge
  growCloser(world, me, friend, Math.max(1, coins))
  return SendMsgBean.write(
    SendMsgBean.make({
      beans: world.ledger.coinsOf(me.id),
      consumeBeans: coins,
      presentCash,
      receivedCash,
      expiredText: presentCash && '退回',
      msgId,
      ...more,
    }),
  )
}

function chargeFile(call: Call, field: string): JsonMap {
  uploadedKey(call, field)
  return chargeMessage(call, friendOf(call, call.body.friendId))
}

function chargeResult(call: Call, valid: RegExp): JsonMap {
  if (!valid.test(bodyText(call, 'content'))) throw refuse(CODE.badRequest, '结果无效')
  return chargeMessage(call, friendOf(call, call.body.friendId))
}

function growCloser(world: World, me: Person, friend: Person, by: number): void {
  const { value, change } = relations(world).between(me.id, friend.id)
  relations(world).set(me.id, friend.id, value + by, change + by)
  const news = IntimateBean.write(intimacyOf(world, me, friend))
  for (const { id } of [me, friend]) world.im.push(id, 'IntimateChange', news)
}

const quickReplies = [
  '你好呀，很高兴认识你',
  '看了你的资料，感觉很聊得来',
  '今天过得怎么样？',
  '周末一般喜欢做什么？',
]
const privileges = [
  [1, '发送图片'],
  [3, '语音通话'],
  [5, '视频通话'],
  [6, '密友空间'],
  [10, '专属气泡'],
] as const
