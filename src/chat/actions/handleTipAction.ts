import { openRealNameAuth } from '~/account/public'
import {
  CHANGE_PORTRAIT_FIRST,
  startRealPersonVerificationFromChat,
} from '~/account/verification/verifyFromChat'
import { showAiChatPaySheet } from '~/ai/public'
import { unawaited } from '~/core/signals'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { openEditProfile } from '~/profile/public'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'
import { showToast } from '~/ui/feedback/toast'
import { guardedHere } from '~/ui/guardedHere'
import { chatApi } from '../chatApi'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { openFriendSpace } from './intimacyActions'

interface TipPage {
  readonly chat: ChatDetailNotifier
  /** Aborts when the page is closed. */
  readonly signal: AbortSignal
  /** Closes the panel over the input, and starts a call with the peer. */
  call(): void
}

type Action = (page: TipPage, touchValue: string) => unknown

const call: Action = (page) => page.call()
const actions: Readonly<Record<string, Action>> = {
  RealName: () => openRealNameCheck(),
  RealHead: ({ signal }) => openFaceCheck(signal),
  VideoCall: call,
  VoiceCall: call,
  InviteRealHead: ({ chat }) => inviteToVerify(chat.targetIdNumber),
  LoveSpace: ({ chat }, tab) => openFriendSpace(chat.targetIdNumber, tab),
  AIChatPay: ({ chat }) => openAiChatPay(chat),
}

/**
 * Runs the action of a link in a notice or tip. Actions that are not the chat's own run like all others of the service.
 */
export function handleTipAction(touchType: string, touchValue: string, page: TipPage): void {
  const action = Object.hasOwn(actions, touchType) ? actions[touchType] : undefined
  if (!action) handleTouchAction(touchType, touchValue)
  else unawaited(Promise.resolve(action(page, touchValue)), (error) => log.error(`${touchType}: `, error))
}

/**
 * Invites the peer to verify their portrait. The chat shows a new invitation; one that was sent before is not repeated.
 */
async function inviteToVerify(peerId: number): Promise<void> {
  if ((await sendInviteMessage('RealHead', peerId)) === 'known') showToast('已邀请对方真人认证')
}

/** Opens the page for the verification of the name, if the service still allows the user that. */
const openRealNameCheck = guardedHere(async (here) => {
  await tellWhileSlow(chatApi.checkRealName({}, { signal: here }), here)
  here.throwIfAborted()
  void openRealNameAuth()
})

const openFaceCheck = guardedHere((here, page: AbortSignal) => {
  const askForPortrait = async (error: unknown) => {
    if (!(error instanceof ApiError) || error.code !== CHANGE_PORTRAIT_FIRST || here.aborted) return
    const change = await showConfirmDialog(error.message, {
      title: '修改提示',
      confirmText: '修改头像',
      signal: page,
    })
    if (change) void openEditProfile()
  }
  return tellWhileSlow(startRealPersonVerificationFromChat(here, askForPortrait), here)
})

export function openAiChatPay({ targetIdNumber }: ChatDetailNotifier): void {
  if (targetIdNumber > 0) void showAiChatPaySheet(targetIdNumber)
}
