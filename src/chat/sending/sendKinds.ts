import { handleRefusal, refusalOf } from '~/gift/panel/GiftRefusal'
import { paidGift } from '~/gift/panel/paidGift'
import { payForGiftAgain } from '~/gift/panel/payForGiftAgain'
import type { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import type { ChatImageBean, ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import { quoteKeysOf } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ImMessageSender } from '~/im/send/ImMessageSender'
import type { CallOptions } from '~/net/endpoint'
import type { ImMessageChange } from '~/platform/im'
import { aiChatApi, chatApi } from '../chatApi'
import { SendMsgBean } from '../models/SendMsgBean'
import { magicEmojiOf } from './magicEmoji'

export interface Consent extends SendMsgBean {
  /** Further changes of the message that the service's answer asks for. */
  readonly change?: (sender: ImMessageSender) => ImMessageChange
}

interface Check {
  /** Asks the service whether the message may be sent, and pays for it; null when no question is needed. */
  readonly ask: (
    peerId: number,
    message: ChatMessage,
    options: CallOptions,
    replyId?: number,
  ) => Promise<Consent> | null
  /** The words for the log when the service refuses. */
  readonly refused: string
  /** Tells the user of a failure, where its reason doesn't say enough. `here` is from the time of their tap. */
  readonly tell?: (error: unknown, here: AbortSignal) => void
  /** What the user sees after a refusal: everything, everything but the notices in the chat, or nothing. */
  readonly reactions: 'all' | 'no notices' | 'none'
}

/** The way in which a kind of message gets to the peer, once its file is uploaded. */
interface SendKind {
  readonly check: Check
  /** The check for a message to an AI companion. It delivers the message too, so this device only keeps it. */
  readonly aiCheck?: Check
}

const toFriend = (friendId: number, { localId, business }: ChatMessage) => ({
  friendId,
  localMsgId: localId,
  ...quoteKeysOf(business.quoteInfo),
})
const toRobot = (robotId: number, { localId }: ChatMessage) => ({ robotId, localMsgId: localId })

const textOf = ({ content }: ChatMessage) => String(content)
const pictureOf = ({ content }: ChatMessage) => (content as ChatImageBean).remoteUrl
function voiceOf({ content }: ChatMessage) {
  const { remoteUrl, duration } = content as ChatVoiceBean
  return { filePath: remoteUrl, duration }
}

/** The ways of the types of messages that the chat's buttons send. A type without a row here can have no button. */
const sendKinds = {
  Text: {
    check: {
      ask: (peerId, message, options, replyId) =>
        chatApi.sendMsg(
          {
            ...toFriend(peerId, message),
            content: textOf(message),
            ...(replyId !== undefined && { replyId }),
          },
          options,
        ),
      refused: '文本消息发送前校验失败: ',
      reactions: 'all',
    },
    aiCheck: {
      ask: (peerId, message, options) =>
        aiChatApi.sendMsg({ ...toRobot(peerId, message), content: textOf(message) }, options),
      refused: 'AI文本消息发送失败: ',
      reactions: 'all',
    },
  },
  Pic: {
    check: {
      ask: (peerId, message, options) =>
        chatApi.sendPic({ ...toFriend(peerId, message), content: pictureOf(message) }, options),
      refused: '图片消息发送前校验失败: ',
      reactions: 'no notices',
    },
    aiCheck: {
      ask: (peerId, message, options) =>
        aiChatApi.sendPic({ ...toRobot(peerId, message), content: pictureOf(message) }, options),
      refused: 'AI图片消息发送失败: ',
      reactions: 'no notices',
    },
  },
  Audio: {
    check: {
      ask: (peerId, message, options) =>
        chatApi.sendVoice({ ...toFriend(peerId, message), ...voiceOf(message) }, options),
      refused: '语音消息发送前校验失败: ',
      reactions: 'no notices',
    },
    aiCheck: {
      ask: (peerId, message, options) =>
        aiChatApi.sendVoice({ ...toRobot(peerId, message), ...voiceOf(message) }, options),
      refused: 'AI语音消息发送失败: ',
      reactions: 'none',
    },
  },
  Expression_Animation: {
    check: {
      ask: (peerId, message, options) => {
        const { name, result } = message.content as ExpressionAnimationBean
        const magic = magicEmojiOf(name)
        if (!magic) return null
        const send = magic === 'dice' ? chatApi.sendDice : chatApi.sendFinger
        return send({ ...toFriend(peerId, message), content: result }, options)
      },
      refused: '动画表情消息发送前校验失败: ',
      reactions: 'all',
    },
  },
  // Only a gift whose payment is in doubt is sent in this way: the gift panel sends all others.
  Gift: {
    check: {
      ask: async (friendId, message, options) => {
        const result = await payForGiftAgain(friendId, message, options)
        return { ...SendMsgBean.missing, change: (sender) => paidGift(sender, message, result) }
      },
      refused: '赠送礼物失败: ',
      tell: (error, here) => void handleRefusal(refusalOf(error, here)),
      reactions: 'none',
    },
  },
} satisfies Record<string, SendKind>
export type SendableType = keyof typeof sendKinds

/** The way of a type of message; undefined for one that no button of the chat sends, which needs no question. */
export const sendKindOf = (type: string): SendKind | undefined =>
  (sendKinds as Readonly<Record<string, SendKind>>)[type]
