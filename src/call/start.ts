import { type Login, loadUntilEnd } from '~/account/session/loginWork'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { callEvents } from './callEvents'

/** The code of the calls comes with the first call. */
export function start({ signal }: Login): void {
  const receive = async ({ callId }: { callId: number }) => {
    const { receiveCall } = await loadUntilEnd('calls', () => import('./incoming/receiveCall'), signal)
    await receiveCall(callId)
  }
  callEvents.listen({ NetCallReceive: receive }, { signal })
  const complete = async () => {
    if (!KeyValueStore.current.read('EXCEPTION_MESSAGE_LIST')) return
    const { completeCallRecords } = await import('./records/completeCallRecords')
    await completeCallRecords(signal)
  }
  moments.messagingConnected.add(complete, { signal })
}
