import { readAlertSwitches } from '~/core/alertSwitches'
import { teenagerModeState } from '~/core/appState'
import { serviceNow } from '~/core/serviceClock'
import { isAbort, sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { platform } from '~/platform/current'
import { IM_OK } from '~/platform/im'
import { log } from '~/platform/log'
import type { SystemChatUpInfo } from '../events/noticeEvents'
import { IntimateTouchBean } from '../messageTypes/serviceMessages'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { IntimateBean } from '../models/IntimateBean'
import { parseSegments } from '../models/parseSegments'
import { ImMessageSender } from '../send/ImMessageSender'
import { userCache } from '../UserCacheManager'
import { myUserId } from '../userIds'
import { showTopNotice } from './TopNotice'

/**
 * Sends a greeting that the service wants the user to send, where their settings allow that. It stands in the user's
 * own chat like any other message.
 */
export async function onSystemChatUp({
  user,
  friendUser,
  content,
  tips,
  receiverTips,
}: SystemChatUpInfo): Promise<void> {
  log(`收到系统搭讪事件: friendUserId=${friendUser.userId}, myUserId=${myUserId()}`)
  if (friendUser.userId < 1 || !content.trim() || teenagerModeState().state.enabled) return
  const { signal } = userScope
  const targetId = String(friendUser.userId)
  userCache().putUser(targetId, friendUser)
  if (friendUser.imUserId) userCache().putUser(friendUser.imUserId, friendUser)
  const sender = new ImMessageSender(targetId, friendUser, user.userId > 0 ? user : null)
  try {
    if (tips?.textTpl) await sender.insertSimulatedMessage('SystemMessage', parseSegments(tips))
    await sleep(1000, signal)
    const business = ChatBusinessInfo.make({ systemChat: true, tipsInfo: receiverTips })
    const code = await sender.sendByType('Text', content, { business })
    signal.throwIfAborted()
    if (code !== IM_OK) {
      log(`系统搭讪：文本消息发送失败 code=${code}`)
      return
    }
    showTopNotice({
      picture: friendUser.headPic,
      title: '缘分匹配',
      text: '已为你主动搭讪对方',
      buttonText: '去看看',
      onTap: () => void handleTouchAction('PrivateChat', targetId),
      ms: 5000,
    })
    if ((await readAlertSwitches()).vibrate && !signal.aborted) platform.vibration.vibrate(200)
  } catch (error) {
    if (!isAbort(error)) log.error('系统搭讪失败: ', error)
  }
}

/** Puts the words that come with a change of intimacy into the chat with that person. */
export async function insertIntimacyTips({ userIds, tips }: IntimateBean): Promise<void> {
  const peerId = userIds.find((id) => id !== myUserId())
  if (peerId === undefined) return
  const sender = new ImMessageSender(String(peerId), userCache().lookup(String(peerId)) ?? undefined)
  for (const tip of tips) {
    const content = IntimateTouchBean.read(tip)
    if (!content.content.trim()) continue
    const sentTime = serviceNow() + 1000
    await sender.insertSimulatedMessage('IntimateAttention', content, { outgoing: false, sentTime })
  }
}
