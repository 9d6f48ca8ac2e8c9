import { callEvents } from '~/call/callEvents'
import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { eventBus } from '~/im/events/eventBus'
import { noticeEvents } from '~/im/events/noticeEvents'
import { say } from '~/ui/feedback/say'
import type { CallProviderState } from './CallProviderState'
import {
  atSecond,
  type CallSessionState,
  FREE_TIME_OVER,
  masksOfCall,
  newSession,
  withMask,
  withMessage,
  withReminder,
} from './CallSessionState'

/**
 * What the service shows over a call: masks, warnings, free time, short texts. It lives as long as the call, whether
 * its page is open or only the small window.
 */
export class CallSessionNotifier extends Notifier<CallSessionState> {
  constructor() {
    super(newSession())
  }

  /** Begins anew for the call that has just begun; the signal ends with that. */
  follow(call: Notifier<CallProviderState>, signal: AbortSignal): void {
    this.publish({ ...newSession(), ...masksOfCall(call.state) })
    const isCurrent = (callId: number) => callId !== 0 && callId === call.state.callInfo?.callId
    const listening = { signal }
    callEvents.listen(
      {
        NetCallBalanceRemind: (push) => isCurrent(push.callId) && this.patch(withReminder(push, false)),
        NetCallFreeBalanceRemind: (push) => isCurrent(push.callId) && this.patch(withReminder(push, true)),
        NetCallDeductBeans: () => this.patch(FREE_TIME_OVER),
      },
      listening,
    )
    const cover = (mask: Parameters<typeof withMask>[0]) => {
      const { isVideo, phase, peerUser } = call.state
      if (isVideo && phase === 'accepted') this.patch(withMask(mask, peerUser?.userId ?? 0))
    }
    noticeEvents.listen({ CommonMaskMsg: cover }, listening)
    const add = (template: Parameters<typeof withMessage>[1]) =>
      this.patch({ messages: withMessage(this.state.messages, template) })
    eventBus.subscribe('publicTextMessage', add, listening)

    call.subscribe((now, before) => {
      if (now.elapsedSeconds === before.elapsedSeconds && now.phase === before.phase) return
      this.patch(atSecond(this.state, now, now.elapsedSeconds - before.elapsedSeconds))
    }, listening)
    this.subscribe((now, before) => {
      const isOver = before.freeTimeShown && !now.freeTimeShown && call.state.phase === 'accepted'
      if (isOver) say(`免费通话已结束，${before.priceText}`)
    }, listening)
  }

  /** The user has bought coins. */
  clearBalanceWarning(): void {
    this.patch({ balanceWarningShown: false, balanceWarningSeconds: 0, balanceWarningTips: '' })
  }
}

/** Of the logged-in user's present or last call. */
export const callSession = perUser(() => new CallSessionNotifier())
