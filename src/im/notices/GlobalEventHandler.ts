import type { Login } from '~/account/session/loginWork'
import { logoutLocally } from '~/account/session/logout'
import { isChatOpen, openChat } from '~/chat/public'
import { readAlertSwitches } from '~/core/alertSwitches'
import { currentCall, teenagerModeState } from '~/core/appState'
import { guarded } from '~/core/guarded'
import { moments } from '~/core/moments'
import { serviceNow } from '~/core/serviceClock'
import { userScope } from '~/core/userScope'
import { openSystemMessageList } from '~/im/public'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { pageStack } from '~/navigation/navigation'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { say } from '~/ui/feedback/say'
import { showToast } from '~/ui/feedback/toast'
import { conversationOf, hasWaited, MESSAGE_NOTIFICATION } from '../alerts/MessageAlertService'
import { imManager } from '../connection/IMManager'
import { eventBus } from '../events/eventBus'
import { inOneWindow } from '../events/inOneWindow'
import { noticeEvents, type OperatorMessageBean } from '../events/noticeEvents'
import { thrownWords } from '../messageTypes/expressionMessages'
import { type ChatMessage, contentOf } from '../models/ChatMessage'
import { parseSegments } from '../models/parseSegments'
import { ImMessageSender } from '../send/ImMessageSender'
import { senderOf } from '../senderOf'
import { isNoticeConversation } from '../serviceAccounts'
import { userCache } from '../UserCacheManager'
import { myUserId } from '../userIds'
import { queueAwards, queuePicture } from './awardPopups'
import { mayShowTopNotice } from './mayShowTopNotice'
import { queueServerNotice } from './queueServerNotice'
import { insertIntimacyTips, onSystemChatUp } from './SystemChatUpService'
import { showTopNotice, type TopNoticeOptions } from './TopNotice'

/** The handlers of events that are shown whichever page is open. */
const handlers: Parameters<typeof noticeEvents.listen>[0] = {
  SystemChatUp: inOneWindow(onSystemChatUp),
  IntimateChange: inOneWindow(insertIntimacyTips),

  CommonPopupMsg: queueServerNotice,
  CommonImgPop: queuePicture,
  CommonAward: (award) => queueAwards(award, [award]),
  CommonAwardList: (list) => queueAwards(list, list.awardList),
  CommonToastMsg: ({ content }) => showToast(content),
  CommonMaskMsg: ({ maskUserId, content }) => maskUserId === myUserId() && showToast(content),

  CommonNotice: ({ icon, pic, title, content, touchText, touchType, touchValue }) =>
    showNotice(
      { picture: icon || pic || undefined, title, text: content, buttonText: touchText },
      touchType,
      touchValue,
    ),
  IntimateChatTop: ({ headPic, nickname, content, userId, imUserId }) =>
    showNotice(
      { picture: headPic, title: nickname, text: content, buttonText: '去看看' },
      'PrivateChat',
      userId > 0 ? String(userId) : imUserId,
    ),
  UserUpLevel: ({ headPic, newLevel, levelType }) =>
    showNotice(
      { picture: headPic || undefined, title: '恭喜升级', text: `你已升至${newLevel}级` },
      'Level',
      levelType,
    ),

  ChatTips: inOneWindow(async (tips) => {
    if (tips.friendId < 1 || !tips.textTpl) return
    const targetId = String(tips.friendId)
    const sender = new ImMessageSender(targetId, userCache().lookup(targetId) ?? undefined)
    await sender.insertSimulatedMessage('SystemMessage', parseSegments(tips))
  }),
}

function showNotice(notice: TopNoticeOptions, touchType: string, touchValue: string): void {
  if (!notice.title && !notice.text) return
  showTopNotice({ ...notice, onTap: () => void handleTouchAction(touchType, touchValue) })
}

/**
 * Tells the user who has written what. Where the message or its chat is on the screen anyway, only screen readers say
 * it.
 */
async function tellNewMessage(message: ChatMessage): Promise<void> {
  const { sdkMessage } = message
  const { targetId } = sdkMessage
  if (hasWaited(sdkMessage) || sdkMessage.direction === 'send' || !targetId) return
  if (isNoticeConversation(targetId) || teenagerModeState().state.enabled) return
  // The call's page shows the gifts of the two. Its small window doesn't.
  const isInCall = pageStack.top?.path === '/phone-call' && String(currentCall.state?.partnerId) === targetId
  if (message.type === 'Gift' && isInCall) return
  const { signal } = userScope
  // The settings for alerts hold for other chats only: a message in the open chat is always said.
  if (!isChatOpen(targetId)) {
    // What the user could answer comes right after the companion's words, and would take their place.
    if (message.type === 'AIChatTips') return
    if (imManager.isDoNotDisturb(targetId) || !(await readAlertSwitches()).inside || signal.aborted) return
  }
  const { nickname, headPic } = await senderOf(message)
  if (signal.aborted) return
  const title = nickname || '新消息'
  if (mayShowTopNotice()) {
    showTopNotice({
      from: targetId,
      picture: headPic,
      title,
      text: message.summary,
      onTap: () => openChat(targetId, { nickname }),
    })
  } else {
    const thrown = isChatOpen(targetId) && contentOf(message, 'Expression_Animation')
    say(`${title}：${thrown ? thrownWords(thrown) : message.summary}`)
  }
}

function openTapped(payload: string): void {
  const targetId = conversationOf(payload)
  if (isNoticeConversation(targetId)) void openSystemMessageList(targetId)
  else if (targetId) void openChat(targetId)
}

/**
 * Tells the user why they are banned, then logs them out. The service may do that while they still read, and may tell of
 * the ban of their phone beside that of their account.
 */
const endBannedSession = guarded(async ({ toast }: OperatorMessageBean) => {
  const { signal } = userScope
  await showConfirmDialog(toast || '您的账号已被封禁', {
    confirmText: '我知道了',
    showCancel: false,
    dismissible: false,
    // A call ends with the ban, and its page closes.
    outlivesPage: true,
  })
  if (!signal.aborted) await logoutLocally()
})

/** Shows events and new messages while the user is logged in. */
export const GlobalEventHandler = {
  start({ signal, restored }: Pick<Login, 'signal' | 'restored'>): void {
    const begun = serviceNow()
    const banned = (ban: OperatorMessageBean, _: unknown, waitsSince: number | null) => {
      // The service lets nobody in who is banned: what has waited since before the login is over.
      const isOver = !restored && waitsSince !== null && waitsSince < begun
      return isOver || endBannedSession(ban)
    }
    noticeEvents.listen({ ...handlers, BanUser: banned, BanUserDevice: banned }, { signal })
    const failed = (error: unknown) => log.error('新消息横幅失败: ', error)
    eventBus.subscribe('privateMessage', (message) => void tellNewMessage(message).catch(failed), { signal })
    const stop = platform.notifications.onTap(openTapped)
    const takeBack = () => platform.notifications.cancel(MESSAGE_NOTIFICATION)
    // The app itself shows what is new.
    moments.userBack.add(takeBack, { signal })
    const end = () => {
      stop()
      takeBack()
    }
    signal.addEventListener('abort', end, { once: true })
  },
}
