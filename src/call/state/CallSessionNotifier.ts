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
 * The things that the service shows over a call: covers over the pictures, warnings, free time, short texts. They live
 * as long as the call, whether its page or only the small window is open.
 */
export class CallSessionNotifier extends Notifier<CallSessionState> {
  constructor() {
    super(newSession())
  }

  /** Begins anew for a call that has just begun. The signal aborts when that call ends. */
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

  /** Removes the warning, since the user has bought coins. */
  clearBalanceWarning(): void {
    this.patch({ balanceWarningShown: false, balanceWarningSeconds: 0, balanceWarningTips: '' })
  }
}

/** The session of the logged-in user's present or last call. */
export const callSession = perUser(() => new CallSessionNotifier())
