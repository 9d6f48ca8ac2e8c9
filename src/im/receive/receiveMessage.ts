import { parseInt } from '~/core/json'
import { LARGEST_USER_ID } from '~/core/session'
import { perUser } from '~/core/userScope'
import type { ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { alertMessage } from '../alerts/MessageAlertService'
import { imManager } from '../connection/IMManager'
import { reportDiagnostic } from '../connection/reportDiagnostic'
import { extractNetCallCommand } from '../decode/commands'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import { parseSenderIdNum } from '../userIds'
import { firstPreviewableMessage } from './previewable'
import { doWithCommandMessage } from './runCommands'

const LARGEST_FOREIGN_ROOM = 10_000_000
/** The number of message ids that are remembered, to drop messages that are delivered twice. */
const REMEMBERED = 5000

const receivedIds = perUser(() => new Set<string>())

function isRepeated({ uid }: ImMessage): boolean {
  const ids = receivedIds()
  if (ids.has(uid)) return true
  if (uid) ids.add(uid)
  if (ids.size > REMEMBERED) ids.delete(ids.values().next().value ?? '')
  return false
}

/** Takes every delivered message. The service's messages rely on the order of the rules. */
export function receiveMessage(message: ImMessage): void {
  if (isRepeated(message)) return
  const { content, targetId, conversationType, senderUserId } = message
  const command = extractNetCallCommand(message)
  if (command) {
    doWithCommandMessage(command, message)
    return
  }

  if (content.kind === 'unknown') {
    const detail = `objectName=${content.objectName}`
    reportMessage(`unknown:${content.objectName}`, detail, message, 'IM_收到未知类型消息')
    void removeIfNothingElse(message)
    return
  }
  const sender = parseSenderIdNum(senderUserId)
  if (sender !== null && (sender < 1 || sender > LARGEST_USER_ID)) {
    reportMessage(
      `invalidSender:${senderUserId}`,
      `senderIdNum=${sender}`,
      message,
      'IM_收到非法发送者消息_会话被删',
    )
    void imManager.removeConversation(targetId, conversationType)
    return
  }
  if (!targetId) {
    reportMessage(
      `emptyTargetMsg:${content.kind}`,
      `messageType=${content.kind}`,
      message,
      'IM_收到消息targetId为空',
    )
  }
  const room = parseInt(targetId)
  if (conversationType === 'chatroom' && room >= 1 && room <= LARGEST_FOREIGN_ROOM) return
  if (content.kind === 'command') {
    if (content.data) doWithCommandMessage(content.data, message)
  } else if (conversationType === 'private') {
    alertMessage(message)
    log(`私聊消息解析完成: targetId=${targetId}`)
    eventBus.publish('privateMessage', parseImMessage(message))
  } else if (conversationType === 'chatroom') {
    eventBus.publish('chatRoomMessage', parseImMessage(message))
  }
}

/** Removes a conversation whose only messages have an unknown type. A conversation with other messages stays. */
async function removeIfNothingElse({ targetId, conversationType }: ImMessage): Promise<void> {
  const history = await imManager.getHistoryMessages(targetId)
  if (history && !firstPreviewableMessage(history)) {
    await imManager.removeConversation(targetId, conversationType)
  }
}

function reportMessage(key: string, detail: string, message: ImMessage, title: string): void {
  const { targetId, senderUserId, conversationType, receivedStatus, sentTime, uid, offline } = message
  const facts = {
    targetId,
    senderUserId,
    conversationType,
    receivedStatus,
    sentTime,
    messageUId: uid,
    offLine: offline,
  }
  const parts = Object.entries(facts).map(([name, value]) => `${name}=${value}`)
  reportDiagnostic(key, [detail, ...parts].join(', '), title)
}
