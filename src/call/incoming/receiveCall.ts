import { callApi } from '~/call/callApi'
import { callInSight } from '~/call/floating/callInSight'
import type { NetCallBean } from '~/call/models/NetCallBean'
import { canCall } from '~/call/placing/canCall'
import { ensureCallPermissions } from '~/call/placing/ensureCallPermissions'
import { playRingtone } from '~/call/playTones'
import { openPhoneCall } from '~/call/public'
import { insertCallRecord } from '~/call/records/insertCallRecord'
import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { inCallProvider, teenagerModeState } from '~/core/appState'
import { isInAnyCall } from '~/core/isInAnyCall'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { pageStack } from '~/navigation/navigation'
import { fetchAhead } from '~/navigation/pages'
import { ApiError } from '~/net/ApiError'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { showIncomingCallInvitation } from './showIncomingCallInvitation'
import { heardOf, unansweredCalls } from './unansweredCalls'

/**
 * Takes an incoming call: it rings, unless the user is in a call, the app is locked for children, or the caller has rung
 * too often. A call in another window is answered for there. `isLeft` is for a call that rang on a page which was closed.
 */
export async function receiveCall(callId: number, isLeft = false): Promise<void> {
  const { signal } = userScope
  log(`收到 NetCallReceive callId=${callId}`)
  if (!callId || heardOf().has(callId)) return
  heardOf().add(callId)
  const wasBusy = isBusy()
  if (wasBusy) await replyBusy(callId, signal)

  const calls = callProvider()
  const call = await describe(callId, signal)
  if (!call) return
  const callerId = call.callerInfo?.userId ?? 0
  const isTooOften = await unansweredCalls.areTooMany(callId, callerId)
  const isTalking = await isInAnyCall()
  if (signal.aborted) return
  const isOver = call.canceled === 'True' || (isLeft && !unansweredCalls.canRingOn(callId))
  if (isTooOften || wasBusy || (!isOver && isBusy())) {
    const isRemembered = noteUnheard(callId, callerId, isTooOften)
    if (!wasBusy) await replyBusy(callId, signal)
    if (isRemembered && !signal.aborted) await insertCallRecord(call, 'called', { type: 'MINE_REFUSE' })
  } else if (isOver) {
    log(`来电已被对方取消 callId=${callId}，插入取消记录`)
    const cameAt = unansweredCalls.timeOf(callId)
    unansweredCalls.forget(callId)
    // Every window of the account hears of the call, but only one writes the record.
    if (imManager.isFirstWindow) await insertCallRecord(call, 'called', { type: 'CANCEL' }, cameAt)
  } else if (isTalking) log(`另一窗口通话中 callId=${callId}`)
  else {
    const isVideo = call.callType === 'Video'
    calls.setIncomingCallInfo(call, isVideo)
    // The call may have ended while its description was on the way.
    if (calls.signal.aborted) return unansweredCalls.forget(callId)
    unansweredCalls.ring(callId, callerId)
    ring(call, isVideo)
  }
}

/**
 * Notes a call that doesn't ring. All windows may do so; true in the one that writes the record, if there is one. Only
 * the window with a call knows that the user is busy.
 */
function noteUnheard(callId: number, callerId: number, isTooOften: boolean): boolean {
  const isFirst = unansweredCalls.mute(callId, callerId)
  return isFirst && ((inCallProvider.state && !isTooOften) || imManager.isFirstWindow)
}

const isBusy = () => inCallProvider.state || teenagerModeState().state.enabled

async function replyBusy(callId: number, signal: AbortSignal): Promise<void> {
  log(`${inCallProvider.state ? '当前通话中，' : ''}来电占线 callId=${callId}`)
  await callApi.busy({ callId }, { signal }).catch(() => {})
}

/** Asks the service who calls; null when it doesn't know the call, or can't be asked now. */
async function describe(callId: number, signal: AbortSignal): Promise<NetCallBean | null> {
  try {
    return await askAgainIfLost(() => callApi.info({ callId }, { signal }), signal)
  } catch (error) {
    if (signal.aborted) return null
    log(`getCallInfo 返回 null，忽略来电 callId=${callId}`)
    if (error instanceof ApiError) unansweredCalls.forget(callId)
    // The line is cut. The call is still kept, and rings once the line is back.
    else heardOf().delete(callId)
    return null
  }
}

/**
 * Shows the question whether to take the call over whatever is open. It rings and vibrates until the user answers or
 * the call is over.
 */
function ring(call: NetCallBean, isVideo: boolean): void {
  fetchAhead('/phone-call')
  callInSight()
  const calls = callProvider()
  const { signal } = calls
  const answered = new AbortController()
  const caller = call.callerInfo
  const invitation = showIncomingCallInvitation({
    nickname: caller?.nickname ?? '',
    headPic: caller?.headPic ?? '',
    isVideo,
    priceLine: incomingCallPriceLine(call, isVideo),
    accept: async () => {
      answered.abort()
      // Where the phone doesn't answer, the call's page asks again.
      const isAllowed = canCall() && (await ensureCallPermissions(isVideo, signal).catch(() => 'unknown'))
      // The caller may have given up while the system asked the user.
      if (signal.aborted) return showToast(calls.state.endInfo?.message ?? '')
      if (isAllowed) {
        // Microphone and camera open while the page does, since they take a while.
        if (isAllowed === true) void agoraService.openDevices(isVideo, signal)
        // The last call's page stays while the user buys coins there. It answers no other call.
        if (pageStack.top?.path === '/phone-call') pageStack.replaceTop('/phone-call')
        else openPhoneCall()
      } else await calls.endCall('localRefuse')
    },
    refuse: () => {
      answered.abort()
      void calls.endCall('localRefuse')
    },
  })
  const end = () => {
    invitation.close()
    unansweredCalls.end(call.callId)
  }
  signal.addEventListener('abort', end, { once: true })
  void playRingtone(AbortSignal.any([signal, answered.signal]), { vibrate: true })
}

/** The line with the price for the user; "" when nothing needs saying. */
export function incomingCallPriceLine({ beans, discountName }: NetCallBean, isVideo: boolean): string {
  if (beans > 0) return `${isVideo ? '视频聊天' : '语音聊天'}${beans}金币/分钟`
  return discountName && `(对方正在使用${discountName})`
}
