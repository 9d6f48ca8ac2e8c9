import { type ChatUser, myBubbles } from '~/im/models/ChatUser'
import { userCache } from '~/im/UserCacheManager'
import { ApiError } from '~/net/ApiError'
import { showDialogOf } from '~/net/businessCodes'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { aiChatApi, chatApi, chatBasicRequest } from '../chatApi'
import type { MessageDetailModel } from '../models/MessageDetailModel'
import type { Chat } from './Chat'

const AI_TAKEN_OFF = 2501

/**
 * Loads the service's details of a chat; gives them, or the text of the failure. Throws only when the chat has ended.
 */
export async function loadDetail(
  chat: Chat,
): Promise<{ detail: MessageDetailModel; error?: undefined } | { detail?: undefined; error: string }> {
  const { signal, targetId } = chat
  try {
    const detail = chat.isAiTarget
      ? await aiChatApi.basic({ robotId: chat.targetIdNumber }, { signal })
      : await chatApi.basic(chatBasicRequest(targetId), { signal })
    signal.throwIfAborted()
    userCache().putUser(targetId, peerOf(detail))
    myBubbles().set(targetId, detail.user.msgStyle)
    // A level of 0 counts too: the two may be close no more.
    if (detail.intimate) userCache().updateIntimateLevel(targetId, detail.intimate.intimateLevel)
    return { detail }
  } catch (error) {
    signal.throwIfAborted()
    if (error instanceof ApiError && error.code === AI_TAKEN_OFF) {
      log.error('AI 已下架: ', error)
      return { error: 'AI_OFFLINE' }
    }
    const text = error instanceof Error ? error.message : String(error)
    // Nobody waits for news of a chat that they have left, or that has its details: the app has just come back, or prices
    // have changed. A refusal is read once, however often the chat asks again.
    const isKnown = error instanceof ApiError && text === chat.state.error
    if (chat.state.detail || !chat.isWatched || isKnown) log.error('加载聊天详情信息失败: ', error)
    else if (!showDialogOf(error)) tellFailure(error)
    // A lost line takes no reason back that the service has given.
    return { error: error instanceof ApiError ? text : (chat.state.error ?? text) }
  }
}

export function peerOf({ friendUser, intimate }: MessageDetailModel): ChatUser {
  return intimate ? { ...friendUser, intimateLevel: intimate.intimateLevel } : friendUser
}
