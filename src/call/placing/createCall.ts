import { callApi } from '~/call/callApi'
import { callInSight } from '~/call/floating/callInSight'
import type { NetCallBean } from '~/call/models/NetCallBean'
import { isVideoPrice, type NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { offerCoins } from '~/call/offerCoins'
import { type CallRequest, openPhoneCall } from '~/call/public'
import { insertRecord } from '~/call/records/insertCallRecord'
import { callProvider } from '~/call/state/CallProvider'
import { inCallProvider } from '~/core/appState'
import { userScope } from '~/core/userScope'
import { ChatUser } from '~/im/models/ChatUser'
import { myUserId } from '~/im/userIds'
import { ApiError } from '~/net/ApiError'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { platform } from '~/platform/current'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { isFreeToCall } from './isFreeToCall'
import { tellWhilePlacing } from './tellWhilePlacing'
import { offerOwnVerification, offerPeerVerification } from './verificationDialogs'

/** Places a call: it rings at the other side, or the user reads why not. */
export async function createCall(
  option: NetCallPrice,
  request: CallRequest,
  signal: AbortSignal,
): Promise<void> {
  const isVideo = isVideoPrice(option)
  const callType = isVideo ? 'Video' : 'Voice'
  const { freeTime, prodId } = option
  const calls = callProvider()
  const login = userScope.signal
  const { here } = layers
  const create = () =>
    callApi.create({
      friendId: request.userId,
      callType,
      sourceType: request.source,
      ...(freeTime && { useFreeTime: 'true' }),
      ...(prodId !== null && { prodId }),
    })
  let call: NetCallBean
  try {
    // The request goes on when the page is closed. The other side may ring already, and only the answer says which call
    // to give up. So a lost answer is asked for once more, if the service then ends the call of which the caller has not
    // heard: it does so also when the user has begun another call by then. A page that is being closed lets nobody's
    // phone ring.
    const isNeedless = () => inCallProvider.state || platform.lifecycle.state === 'detached'
    call = await tellWhilePlacing(payAgainIfLost(create, login, isNeedless), signal)
  } catch (error) {
    // Coins are sold over the page that needed them, not over the next one or another call.
    if (signal.aborted || (!here.aborted && (await offerCoins(error)))) return
    return explain(error, option, request, signal)
  }
  if (signal.aborted || !(await isFreeToCall()) || signal.aborted) {
    await callApi.cancel({ callId: call.callId, cancelType: 'NORMAL' }).catch(() => {})
    return
  }
  // This keeps the call in sight from now on: its page may fail to load, and leaving that page while it rings gives up
  // the call.
  callInSight()
  calls.startOutgoingCall({ ...call, callType }, isVideo)
  // The other side may have refused before the answer to this request came.
  const { endInfo } = calls.state
  if (endInfo) showToast(endInfo.message)
  else openPhoneCall()
}

/** What the user reads of some refusals, by their code; of all others they read the service's reason. */
const words: Readonly<Record<number, string>> = {
  503: '服务暂时不可用，请稍后重试',
  1001: '金币余额不足，请充值',
  1011: '金币余额不足，请充值',
  1005: '本人未实名认证',
  1019: '对方未实名认证',
  1401: '亲密等级达到lv3才能语音通话哦',
  1402: '需要确认通话价格',
  1403: '对方忙',
  2002: '余额不足',
  2022: '余额不足',
}

async function explain(
  error: unknown,
  option: NetCallPrice,
  request: CallRequest,
  signal: AbortSignal,
): Promise<void> {
  const code = error instanceof ApiError ? error.code : null
  const isVideo = isVideoPrice(option)
  switch (code) {
    case 2010:
      return offerOwnVerification(isVideo, signal)
    case 2038:
      return offerPeerVerification(isVideo, request.userId, signal)
    case 2806:
      showToast('对方忙')
      await insertBusyRecord(isVideo, request)
      return
  }
  const own = words[code ?? 0]
  if (own) showToast(own)
  else tellFailure(error, '创建通话失败')
}

function insertBusyRecord(isVideo: boolean, { userId, nickname = '', headPic = '', sex }: CallRequest) {
  const peer = ChatUser.make({ userId, nickname, headPic, sex: sex ?? '' })
  const callType = isVideo ? 'Video' : 'Voice'
  return insertRecord(peer, { callType, createUserID: myUserId() ?? 0, type: 'RECEIVE_BUSY' })
}
