import type { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import type { ChatImageBean, ChatVoiceBean } from '~/im/messageTypes/mediaMessages'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { CallOptions } from '~/net/endpoint'
import { aiChatApi, chatApi, quoteKeysOf } from '../chatApi'
import type { SendMsgBean } from '../models/SendMsgBean'
import { magicEmojiOf } from './magicEmoji'

interface Check {
  /** Asks the service whether the message may be sent, and pays for it; none where nobody needs asking. */
  readonly ask: (
    peerId: number,
    message: ChatMessage,
    options: CallOptions,
    replyId?: number,
  ) => Promise<SendMsgBean> | null
  /** What the log says when it refuses. */
  readonly refused: string
  /** What the user is told of a refusal: everything, all but the notices in the chat, or nothing. */
  readonly reactions: 'all' | 'no notices' | 'none'
}

/** How a kind of message gets to the peer: its file is uploaded, the service asked, and then it is sent. */
interface SendKind {
  readonly hasFile: boolean
  readonly check: Check
  /** An AI companion gets the message with the check itself; this device only keeps it. */
  readonly aiCheck?: Check
}

const quoteOf = ({ business }: ChatMessage) => quoteKeysOf(business.quoteInfo)

export const sendKinds: Readonly<Record<string, SendKind>> = {
  Text: {
    hasFile: false,
    check: {
      ask: (friendId, message, options, replyId) =>
        chatApi.sendMsg(
          {
            friendId,
            content: String(message.content),
            ...(replyId !== undefined && { replyId }),
            ...quoteOf(message),
          },
          options,
        ),
      refused: '文本消息发送前校验失败: ',
      reactions: 'all',
    },
    aiCheck: {
      ask: (robotId, { content }, options) =>
        aiChatApi.sendMsg({ robotId, content: String(content) }, options),
      refused: 'AI文本消息发送失败: ',
      reactions: 'all',
    },
  },
  Pic: {
    hasFile: true,
    check: {
      ask: (friendId, message, options) => {
        const { remoteUrl } = message.content as ChatImageBean
        return chatApi.sendPic({ friendId, content: remoteUrl, ...quoteOf(message) }, options)
      },
      refused: '图片消息发送前校验失败: ',
      reactions: 'no notices',
    },
    aiCheck: {
      ask: (robotId, { content }, options) =>
        aiChatApi.sendPic({ robotId, content: (content as ChatImageBean).remoteUrl }, options),
      refused: 'AI图片消息发送失败: ',
      reactions: 'no notices',
    },
  },
  Audio: {
    hasFile: true,
    check: {
      ask: (friendId, message, options) => {
        const { remoteUrl, duration } = message.content as ChatVoiceBean
        return chatApi.sendVoice({ friendId, filePath: remoteUrl, duration, ...quoteOf(message) }, options)
      },
      refused: '语音消息发送前校验失败: ',
      reactions: 'no notices',
    },
    aiCheck: {
      ask: (robotId, { content }, options) => {
        const { remoteUrl, duration } = content as ChatVoiceBean
        return aiChatApi.sendVoice({ robotId, filePath: remoteUrl, duration }, options)
      },
      refused: 'AI语音消息发送失败: ',
      reactions: 'none',
    },
  },
  Expression_Animation: {
    hasFile: false,
    check: {
      ask: (friendId, message, options) => {
        const { name, result } = message.content as ExpressionAnimationBean
        const magic = magicEmojiOf(name)
        if (!magic) return null
        const send = magic === 'dice' ? chatApi.sendDice : chatApi.sendFinger
        return send({ friendId, content: result, ...quoteOf(message) }, options)
      },
      refused: '动画表情消息发送前校验失败: ',
      reactions: 'all',
    },
  },
}
