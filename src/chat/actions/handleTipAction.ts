import { openRealNameAuth } from '~/account/public'
import {
  CHANGE_PORTRAIT_FIRST,
  startRealPersonVerificationFromChat,
} from '~/account/verification/verifyFromChat'
import { showAiChatPaySheet } from '~/ai/public'
import { guardedPerPage } from '~/core/guarded'
import { unawaited } from '~/core/signals'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { openEditProfile } from '~/profile/public'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'
import { showToast } from '~/ui/feedback/toast'
import { whileHere } from '~/ui/whileHere'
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
  RealName: ({ signal }) => verify(signal, openRealNameCheck),
  RealHead: ({ signal }) => verify(signal, openFaceCheck),
  VideoCall: call,
  VoiceCall: call,
  InviteRealHead: ({ chat }) => inviteToVerify(chat.targetIdNumber),
  LoveSpace: ({ chat, signal }, tab) => openFriendSpace(signal, chat.targetIdNumber, tab),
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

/** Begins a verification. The service is asked first; taps that come meanwhile are ignored. */
const verify = guardedPerPage((page, open: (here: AbortSignal, page: AbortSignal) => Promise<void>) =>
  whileHere(page, (here) => tellWhileSlow(open(here, page), here)),
)

/** Opens the page for the verification of the name, if the service still allows the user that. */
async function openRealNameCheck(signal: AbortSignal): Promise<void> {
  await chatApi.checkRealName({}, { signal })
  signal.throwIfAborted()
  void openRealNameAuth()
}

async function openFaceCheck(here: AbortSignal, page: AbortSignal): Promise<void> {
  await startRealPersonVerificationFromChat(here, async (error) => {
    if (!(error instanceof ApiError) || error.code !== CHANGE_PORTRAIT_FIRST || here.aborted) return
    const change = await showConfirmDialog(error.message, {
      title: '修改提示',
      confirmText: '修改头像',
      signal: page,
    })
    if (change) void openEditProfile()
  })
}

export function openAiChatPay({ targetIdNumber }: ChatDetailNotifier): void {
  if (targetIdNumber > 0) void showAiChatPaySheet(targetIdNumber)
}
