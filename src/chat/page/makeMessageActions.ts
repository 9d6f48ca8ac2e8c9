import { unawaited } from '~/core/signals'
import { takeSound } from '~/core/takeSound'
import { openDynamicDetail } from '~/feed/public'
import { showReturnGift } from '~/gift/public'
import { changeMessage } from '~/im/changeMessage'
import { isOwnOrOfficial } from '~/im/decode/peerLinks'
import { aiVoiceMark } from '~/im/localExtra'
import type { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { openH5GamePanel } from '~/media/public'
import { normalizeCdnUrl } from '~/net/cdn'
import { log } from '~/platform/log'
import { openPersonalHome } from '~/profile/public'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { handleTipAction } from '../actions/handleTipAction'
import { aiChatApi } from '../chatApi'
import { beingSpoken } from '../rows/beingSpoken'
import type { MessageActions } from '../rows/MessageActions'
import type { ChatPageActions } from './ChatPageActions'
import { playVoice } from './playNextVoice'
import { showCopyMenu } from './showCopyMenu'

/** Makes the actions that follow a tap on a message. */
export function makeMessageActions(page: ChatPageActions): MessageActions {
  const { chat, signal } = page
  const openHome = (userId: number | undefined) => void (userId && openPersonalHome(userId))
  const follow = (touchType: string, touchValue: string) => handleTipAction(touchType, touchValue, page)
  return {
    onBubbleTap: page.call,
    onPeerAvatarTap: () => openHome(chat.state.detail?.friendUser.userId),
    onOwnAvatarTap: () => openHome(chat.state.detail?.user.userId),
    onResendTap: (message) => chat.resendMessage(message),
    onGiftTap({ giftId }) {
      if (giftId > 0) void showReturnGift(chat.targetId, giftId)
      else showToast('礼物信息异常')
    },
    onTipsTap(touchType, touchValue) {
      log(`onTipsInfoTap touchType=${touchType}`)
      follow(touchType, touchValue)
    },
    onInviteTap: (invite) => acceptInvite(page, invite),
    onQuoteTap({ business }) {
      const postId = business.quoteInfo?.postId ?? 0
      if (postId > 0) void openDynamicDetail(postId)
    },
    onVoiceTap: (message, url) =>
      unawaited(playSpoken(page, message, url), (error) => tellFailure(error, '', signal)),
    onSuggestionTap({ sdkMessage }, text) {
      // A text that the peer has put there is only written into the input: the user decides whether to send it.
      if (chat.isAiTarget || isOwnOrOfficial(sdkMessage)) page.sendSuggestion(text)
      else page.input.insert(text)
    },
    onTextLongPress: (text, bubble, isByKey) => showCopyMenu(text, { bubble, isByKey, signal }),
  }
}

type Accept = (page: ChatPageActions, touchValue: string) => unknown

const call: Accept = (page) => page.call()
const invites: Readonly<Record<string, Accept>> = {
  RealName: (page) => handleTipAction('RealName', '', page),
  RealHead: (page) => handleTipAction('RealHead', '', page),
  VoiceCall: call,
  VideoCall: call,
  Game: (_, url) => openH5GamePanel(url),
  AdGift: (page) => page.openGiftPanel(),
}

function acceptInvite(page: ChatPageActions, { inviteType, touchType, touchValue }: ChatInviteBean): void {
  const kind = inviteType || touchType
  if (Object.hasOwn(invites, kind)) invites[kind]?.(page, touchValue)
}

/** Plays, pauses or resumes a voice. A text that an AI companion has only written is first spoken by the service. */
async function playSpoken(page: ChatPageActions, message: ChatMessage, url: string): Promise<void> {
  const text = contentOf(message, 'AIVoiceText')?.content
  const source = url || (text ? await speak(page, message, text) : '')
  if (source) await playVoice(message, source)
}

/**
 * Lets the service speak a text, and gives the address of the voice. Gives "" for a second tap meanwhile, which would
 * stop the voice as soon as the first has started it. The voice has its turn from the tap on, so it is "" also when
 * something else sounds by now: the user may be recording a message.
 */
async function speak({ chat, signal }: ChatPageActions, message: ChatMessage, text: string): Promise<string> {
  const { localId } = message
  const turn = new AbortController()
  if (beingSpoken.state.includes(localId) || !takeSound(() => turn.abort())) return ''
  beingSpoken.set([...beingSpoken.state, localId])
  try {
    const { audioUrl } = await aiChatApi.textToAudio({ robotId: chat.targetIdNumber, text }, { signal })
    signal.throwIfAborted()
    if (!audioUrl) return ''
    changeMessage(message, { localExtra: aiVoiceMark(audioUrl) })
    return turn.signal.aborted ? '' : normalizeCdnUrl(audioUrl)
  } finally {
    beingSpoken.set(beingSpoken.state.filter((id) => id !== localId))
  }
}
