import type { QuoteKeys } from '~/im/models/ChatBusinessInfo'
import { chatUserLookupBody } from '~/im/UserCacheManager'
import { post } from '~/net/endpoint'
import { ChatSettingDetailInfo } from './models/ChatSettingDetailInfo'
import { MessageDetailModel, Text2AudioResult } from './models/MessageDetailModel'
import { SendMsgBean } from './models/SendMsgBean'

/** The content of a message: a text, the object key of a picture, or a result that was drawn. */
type Content = { content: string }
type Voice = { filePath: string; duration: number }
/** Adds the message's own id. When a check is repeated after a lost answer, the service charges only once for an id. */
type Identified<Message> = Message & { localMsgId: string }
type ToFriend<Message> = { friendId: number } & Identified<Message> & QuoteKeys
type ToRobot<Message> = { robotId: number } & Identified<Message>

/**
 * Requests for the chat with a user. Each kind of message has its check: the service allows the message, charges for it
 * and says what it earns. Only then is it sent.
 */
export const chatApi = {
  basic: post('social/friend/chat/basic', MessageDetailModel, { quiet: true }),
  detail: post('social/friend/chat/detail', ChatSettingDetailInfo).takes<{ targetUserId: number }>(),
  sendMsg: post('social/friend/chat/sendMsg', SendMsgBean).takes<ToFriend<Content & { replyId?: number }>>(),
  sendPic: post('social/friend/chat/sendPic', SendMsgBean).takes<ToFriend<Content>>(),
  sendVoice: post('social/friend/chat/sendVoice', SendMsgBean).takes<ToFriend<Voice>>(),
  /** `content` is "1" to "6". */
  sendDice: post('social/friend/chat/sendDice', SendMsgBean).takes<ToFriend<Content>>(),
  /** `content` is "rock", "paper" or "scissors". */
  sendFinger: post('social/friend/chat/sendFinger', SendMsgBean).takes<ToFriend<Content>>(),
  checkRealName: post('user/acct/data/checkRealName'),
}

/** Requests for the chat with an AI companion, whose answers come through the messaging service. */
export const aiChatApi = {
  basic: post('social/ai/robot/chat/basic', MessageDetailModel, { quiet: true }).takes<{ robotId: number }>(),
  initMsg: post('social/ai/robot/chat/initMsg').takes<{ robotId: number }>(),
  sendMsg: post('social/ai/robot/chat/sendMsg', SendMsgBean).takes<ToRobot<Content>>(),
  sendPic: post('social/ai/robot/chat/sendPic', SendMsgBean).takes<ToRobot<Content>>(),
  sendVoice: post('social/ai/robot/chat/sendVoice', SendMsgBean).takes<ToRobot<Voice>>(),
  textToAudio: post('social/ai/robot/chat/t2a', Text2AudioResult).takes<{ robotId: number; text: string }>(),
}

export const chatBasicRequest = (targetId: string): object => ({
  sourceType: 'Chat',
  ...chatUserLookupBody(targetId),
})
