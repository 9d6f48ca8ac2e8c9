import { openRealNameAuth } from '~/account/public'
import { showAiChatPaySheet } from '~/ai/public'
import { parseDecimal } from '~/core/json'
import { unawaited } from '~/core/signals'
import { sendInviteMessage } from '~/im/send/sendInviteMessage'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { log } from '~/platform/log'
import { chatApi } from '../chatApi'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { openFriendSpace } from './intimacyActions'

interface TipPage {
  readonly chat: ChatDetailNotifier
  /** Ends with the page. */
  readonly signal: AbortSignal
  /** Closes what lies over the input, and starts a call with the peer. */
  call(): void
}

type Action = (page: TipPage, touchValue: string) => unknown

const call: Action = (page) => page.call()
const actions: Readonly<Record<string, Action>> = {
  RealName: ({ signal }) => checkRealName(signal),
  VideoCall: call,
  VoiceCall: call,
  InviteRealHead: ({ chat }) => sendInviteMessage('RealHead', chat.targetIdNumber),
  LoveSpace: ({ chat, signal }, touchValue) =>
    openFriendSpace(parseDecimal(touchValue) ?? chat.targetIdNumber, signal),
  AIChatPay: ({ chat }) => openAiChatPay(chat),
}

/** A touched link of a notice or tip. What is not the chat's own goes the way of all server-driven actions. */
export function handleTipAction(touchType: string, touchValue: string, page: TipPage): void {
  const action = Object.hasOwn(actions, touchType) ? actions[touchType] : undefined
  if (!action) handleTouchAction(touchType, touchValue)
  else unawaited(Promise.resolve(action(page, touchValue)), (error) => log.error(`${touchType}: `, error))
}

/** Only who may still verify the name gets to the page for it. */
async function checkRealName(signal: AbortSignal): Promise<void> {
  await chatApi.checkRealName({}, { signal })
  signal.throwIfAborted()
  await openRealNameAuth()
}

export function openAiChatPay({ targetIdNumber }: ChatDetailNotifier): void {
  if (targetIdNumber > 0) void showAiChatPaySheet(targetIdNumber)
}
