import { randomUUID } from 'node:crypto'
import { ChatSettingDetailInfo } from '~/chat/models/ChatSettingDetailInfo'
import { MessageDetailModel, QuickReplyBean, Text2AudioResult } from '~/chat/models/MessageDetailModel'
import { CpInfo, PrivateIntimateInfo, SingleIntimatePrivilege } from '~/chat/models/PrivateIntimateInfo'
import { SendMsgBean } from '~/chat/models/SendMsgBean'
import { type JsonMap, parseInt } from '~/core/json'
import { IntimateBean } from '~/im/payloads/noticePayloads'
import { bodyText, type Call, CODE, feature, refuse } from '../feature'
import { chatMoney } from '../people/chatMoney'
import { chatUserOf } from '../people/chatUser'
import { answerCompanion, openTalk } from '../people/companionTalk'
import { chatPeerOf, friendOf } from '../people/friendOf'
import type { Person } from '../people/Person'
import { blocks } from '../people/pairs'
import { relations } from '../people/relations'
import type { World } from '../world'
import { CHAT_WORDS, fraudTip, maskedText, refusals, refuseByText } from './chatWords'

/** The private chat: what it shows of the two, and the checks before each message. */
export const chat = feature({
  'social/friend/chat/basic': (call) => {
    const friend = chatPeerOf(call)
    const { world, me } = call
    const money = chatMoney(world)
    return detailOf(call, friend, {
      msgFee: money.priceOf(me, friend),
      voiceFee: friend.voicePrice,
      videoFee: friend.videoPrice,
      chargeRelationDesc: `${money.priceOf(me, friend)}金币/条`,
      marriageIndex: `${60 + ((me.id * 7 + friend.id * 13) % 40)}%`,
      showSystemReply: relations(world).between(me.id, friend.id).value === 0,
      quickReplyTextList: quickReplies.map((content, i) => QuickReplyBean.make({ content, replyId: i + 1 })),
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

  'social/friend/chat/sendMsg': (call) => {
    const friend = friendOf(call, call.body.friendId)
    const text = bodyText(call, 'content')
    refuseByText(text)
    const isOnlyForSender = text.includes(CHAT_WORDS.onlySender)
    return allow(call, friend, {
      resultCode: isOnlyForSender ? 'Only' : '',
      newContent: maskedText(text),
      tipsInfo: text.includes(CHAT_WORDS.money) ? fraudTip(call) : null,
    })
  },
  'social/friend/chat/sendPic': (call) => allowFile(call, 'content'),
  'social/friend/chat/sendVoice': (call) => allowFile(call, 'filePath'),
  'social/friend/chat/sendDice': (call) => allowResult(call, /^[1-6]$/),
  'social/friend/chat/sendFinger': (call) => allowResult(call, /^(?:rock|paper|scissors)$/),

  'social/ai/robot/chat/basic': (call) =>
    detailOf(call, companionOf(call), { safetyTips: '内容由AI生成，请注意甄别' }),
  'social/ai/robot/chat/initMsg': (call) => {
    openTalk(call.world, companionOf(call), call.me.id)
    return null
  },
  'social/ai/robot/chat/sendMsg': (call) => {
    const companion = companionOf(call)
    const text = bodyText(call, 'content')
    refuseByText(text)
    answerCompanion(call.world, companion, call.me.id, { kind: 'text', text })
    return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), newContent: maskedText(text) }))
  },
  'social/ai/robot/chat/sendPic': (call) => {
    const remoteUrl = storedKey(call, 'content')
    const heard = { kind: 'image', localPath: '', remoteUrl, thumbnail: '' } as const
    answerCompanion(call.world, companionOf(call), call.me.id, heard)
    return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID() }))
  },
  'social/ai/robot/chat/sendVoice': (call) => {
    const remoteUrl = storedKey(call, 'filePath')
    const heard = { kind: 'voice', localPath: '', remoteUrl, duration: parseInt(call.body.duration) } as const
    answerCompanion(call.world, companionOf(call), call.me.id, heard)
    return SendMsgBean.write(SendMsgBean.make({ msgId: randomUUID(), audioText: '（语音）你好呀' }))
  },
  'social/ai/robot/chat/t2a': (call) =>
    Text2AudioResult.write({ audioUrl: `people/${companionOf(call).id}/voice.wav` }),

  'user/acct/data/checkRealName': () => null,
})

function companionOf({ world, body }: Call): Person {
  const companion = world.person(parseInt(body.robotId))
  if (companion?.kind !== 'ai') throw refuse(2501, '该AI伙伴已下线')
  return companion
}

function detailOf({ world, me }: Call, friend: Person, more: Partial<MessageDetailModel>): JsonMap {
  return MessageDetailModel.write(
    MessageDetailModel.make({
      user: chatUserOf(world, me, me),
      friendUser: chatUserOf(world, friend, me),
      intimate: intimacyOf(world, me, friend),
      beans: chatMoney(world).coinsOf(me.id),
      myVoiceFee: me.voicePrice,
      myVideoFee: me.videoPrice,
      ...more,
    }),
  )
}

function intimacyOf(world: World, me: Person, friend: Person): IntimateBean {
  const { level, value } = relations(world).between(me.id, friend.id)
  return IntimateBean.make({
    intimateLevel: level,
    nextIntimateLevel: level + 1,
    intimateNum: value,
    nextIntimateNum: 10 * (level + 1) ** 2,
    imUserId: String(friend.id),
    userIds: [me.id, friend.id],
  })
}

/** Takes the price of a message; a refused one, or one that won't arrive, costs nothing. */
function allow(call: Call, friend: Person, more: Partial<SendMsgBean> = {}): JsonMap {
  const { world, me } = call
  const money = chatMoney(world)
  const msgId = randomUUID()
  if (more.resultCode === 'Only' || blocks(world).between(me.id, friend.id)) {
    return SendMsgBean.write(SendMsgBean.make({ ...more, msgId, beans: money.coinsOf(me.id) }))
  }
  const charge = money.charge(me, friend)
  if (!charge) throw refusals['1001']()
  const { coins, presentCash, receivedCash } = charge
  growCloser(world, me, friend, Math.max(1, coins))
  return SendMsgBean.write(
    SendMsgBean.make({
      beans: money.coinsOf(me.id),
      consumeBeans: coins,
      presentCash,
      receivedCash,
      expiredText: presentCash && '退回',
      msgId,
      ...more,
    }),
  )
}

function allowFile(call: Call, field: string): JsonMap {
  storedKey(call, field)
  return allow(call, friendOf(call, call.body.friendId))
}

function storedKey(call: Call, field: string): string {
  const key = bodyText(call, field)
  if (!call.world.objects.get(key)) throw refuse(CODE.badRequest, '文件不存在，请重新发送')
  return key
}

function allowResult(call: Call, valid: RegExp): JsonMap {
  if (!valid.test(bodyText(call, 'content'))) throw refuse(CODE.badRequest, '结果无效')
  return allow(call, friendOf(call, call.body.friendId))
}

function growCloser(world: World, me: Person, friend: Person, by: number): void {
  const { value, change } = relations(world).between(me.id, friend.id)
  relations(world).set(me.id, friend.id, value + by, change + by)
  const news = IntimateBean.write(intimacyOf(world, me, friend))
  for (const { id } of [me, friend]) world.im?.push(id, 'IntimateChange', news)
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
