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
import { perUser, userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { fetchAhead } from '~/navigation/pages'
import { log } from '~/platform/log'
import { showIncomingCallInvitation } from './showIncomingCallInvitation'

/** The ids of known calls, since the service may tell of a call twice. */
const heardOf = perUser(() => new Set<number>())

/** Takes an incoming call: it rings, unless the user is in a call or the app is locked for children. */
export async function receiveCall(callId: number): Promise<void> {
  const { signal } = userScope
  log(`收到 NetCallReceive callId=${callId}`)
  if (!callId || heardOf().has(callId)) return
  heardOf().add(callId)
  if (inCallProvider.state || teenagerModeState().state.enabled) return replyBusy(callId, signal)

  const calls = callProvider()
  const call = await callApi.info({ callId }, { signal }).catch(() => null)
  if (signal.aborted) return
  if (!call) log(`getCallInfo 返回 null，忽略来电 callId=${callId}`)
  else if (call.canceled === 'True') {
    log(`来电已被对方取消 callId=${callId}，插入取消记录`)
    // Every window of the account hears of the call, but only one writes the record.
    if (imManager.isFirstWindow) await insertCallRecord(call, 'called', { type: 'CANCEL' })
  } else if (inCallProvider.state) await replyBusy(callId, signal)
  else {
    const isVideo = call.callType === 'Video'
    calls.setIncomingCallInfo(call, isVideo)
    // The call may have ended while its description was on the way.
    if (!calls.signal.aborted) ring(call, isVideo)
  }
}

async function replyBusy(callId: number, signal: AbortSignal): Promise<void> {
  log(`当前通话中，来电占线 callId=${callId}`)
  await callApi.busy({ callId }, { signal }).catch(() => {})
  const call = await callApi.info({ callId }, { signal }).catch(() => null)
  // A locked app answers in every window, but only one writes the record.
  const isRemembered = inCallProvider.state || imManager.isFirstWindow
  if (call && isRemembered && !signal.aborted) await insertCallRecord(call, 'called', { type: 'MINE_REFUSE' })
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
      const isAllowed = canCall() && (await ensureCallPermissions(isVideo, signal))
      if (signal.aborted) return
      if (isAllowed) {
        // Microphone and camera open while the page does, since they take a while.
        void agoraService.openDevices(isVideo, signal)
        openPhoneCall()
      } else await calls.endCall('localRefuse')
    },
    refuse: () => {
      answered.abort()
      void calls.endCall('localRefuse')
    },
  })
  signal.addEventListener('abort', () => invitation.close(), { once: true })
  void playRingtone(AbortSignal.any([signal, answered.signal]), { vibrate: true })
}

/** The line with the price for the user; "" when nothing needs saying. */
export function incomingCallPriceLine({ beans, discountName }: NetCallBean, isVideo: boolean): string {
  if (beans > 0) return `${isVideo ? '视频聊天' : '语音聊天'}${beans}金币/分钟`
  return discountName && `(对方正在使用${discountName})`
}
