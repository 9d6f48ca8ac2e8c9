import { type Login, loadUntilEnd } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { recordsWithoutBill } from '~/im/recordsWithoutBill'
import { callEvents } from './callEvents'
import { unansweredCalls } from './incoming/unansweredCalls'

/**
 * Listens for incoming calls, and goes on ringing where a closed page or a cut line has left off. The code for calls is
 * loaded with the first call.
 */
export function start({ signal }: Login): void {
  /** The calls that wait for the code. The line may come back many times before the code does. */
  const waiting = new Set<number>()
  const receive = async (callId: number, isLeft = false) => {
    unansweredCalls.hear(callId)
    if (waiting.has(callId)) return
    waiting.add(callId)
    const load = () => import('./incoming/receiveCall')
    const { receiveCall } = await loadUntilEnd('calls', load, signal, { offersAgain: !isLeft })
    waiting.delete(callId)
    await receiveCall(callId, isLeft)
  }
  callEvents.listen(
    {
      NetCallReceive: ({ callId }) => receive(callId),
      NetCallAccept: ({ callId }) => unansweredCalls.forget(callId),
      NetCallDeductBeans: () => moments.coinsTaken.run(),
    },
    { signal },
  )
  const ringOn = async () => {
    for (const callId of await unansweredCalls.ringing()) if (!signal.aborted) void receive(callId, true)
  }
  moments.messagingConnected.add(ringOn, { signal })
  // The service may not have been there to say who calls.
  moments.networkBack.add(ringOn, { signal })
  const complete = async () => {
    if (recordsWithoutBill.all().length === 0) return
    const { completeCallRecords } = await import('./records/completeCallRecords')
    await completeCallRecords(signal)
  }
  moments.messagingConnected.add(complete, { signal })
  // The request that ends a call may be lost while messaging stands.
  moments.heartbeat.add(complete, { signal })
}
