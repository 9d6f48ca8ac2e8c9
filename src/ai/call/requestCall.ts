import { buildSettings } from '~/core/buildSettings'
import { serviceNow } from '~/core/serviceClock'
import { myUserId } from '~/im/userIds'
import { ApiError } from '~/net/ApiError'
import { payAgainIfLost } from '~/net/askAgainIfLost'
import { platform } from '~/platform/current'
import { type AICallInfo, aiCallApi } from './aiCallApi'
import { billedCall } from './billedCall'

const turnOfRequests = () => `companion call of ${myUserId()}`

/** Whether a window is just asking for a call. */
export const isRequestingCall = (): Promise<boolean> => platform.turns.isTaken(turnOfRequests())

/** Asks the service for a call with a companion, which ends the user's call before. One is asked for at a time. */
export async function requestCall(robotId: number, login: AbortSignal): Promise<AICallInfo> {
  const turn = new AbortController()
  await platform.turns.take(turnOfRequests(), AbortSignal.any([login, turn.signal]))
  try {
    login.throwIfAborted()
    const asked = { robotId, callId: 0, askedAt: serviceNow() }
    // Only one more call ends a call whose answer was lost, and some services would bill that one too.
    if (buildSettings.chargesOnce) await billedCall.keep(asked)
    // A page that is being closed would only have one more call begin without it.
    const isClosing = () => platform.lifecycle.state === 'detached'
    const call = await payAgainIfLost(() => aiCallApi.create({ robotId }), login, isClosing)
    if (!login.aborted) await billedCall.keep({ ...asked, callId: call.callId })
    return call
  } catch (error) {
    if (error instanceof ApiError && !login.aborted) await billedCall.forget(0)
    throw error
  } finally {
    turn.abort()
  }
}
