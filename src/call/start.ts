import { type Login, loadUntilEnd } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { recordsWithoutBill } from '~/im/recordsWithoutBill'
import { callEvents } from './callEvents'

/** Listens for incoming calls. The code for calls is loaded with the first call. */
export function start({ signal }: Login): void {
  const receive = async ({ callId }: { callId: number }) => {
    const { receiveCall } = await loadUntilEnd('calls', () => import('./incoming/receiveCall'), signal)
    await receiveCall(callId)
  }
  callEvents.listen({ NetCallReceive: receive }, { signal })
  const complete = async () => {
    if (recordsWithoutBill.all().length === 0) return
    const { completeCallRecords } = await import('./records/completeCallRecords')
    await completeCallRecords(signal)
  }
  moments.messagingConnected.add(complete, { signal })
}
