import { currentCall, inCallProvider } from '~/core/appState'
import { userIdProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'

const calls = latest()
/** The name of the turn that a window takes for a call; it holds the user's id, since two users may share a browser. */
const turnOfCalls = () => `calls of ${userIdProvider.state}`

/** Whether the user is in a call, in this window or another. A call that only rings does so in all windows. */
export const isInAnyCall = async (): Promise<boolean> =>
  // This window is asked last: a call may begin here while the browser looks at the others.
  (await platform.turns.isTaken(turnOfCalls())) || inCallProvider.state

/** Silences everything else during a call, and keeps the screen on. */
export const MediaInterruptHub = {
  /** Begins a call. One that only rings is the user's in this window once they have accepted it: see `takeTurn`. */
  beginCall(call: { readonly callId: number; readonly partnerId: number }, { rings = false } = {}): void {
    currentCall.set(call)
    if (!inCallProvider.state) keepScreenOn(true)
    inCallProvider.set(true)
    if (!rings) MediaInterruptHub.takeTurn()
  },

  /** From now on no other window rings, and the user can begin no call there. */
  takeTurn(): void {
    void platform.turns.take(turnOfCalls(), calls.next())
  },

  endCall(): void {
    currentCall.set(null)
    inCallProvider.set(false)
    calls.abort()
    keepScreenOn(false)
  },
}

function keepScreenOn(on: boolean): void {
  const { wakeLock } = platform
  const done = on ? wakeLock.enable() : wakeLock.disable()
  done.catch((error) => log.error('设置屏幕常亮失败（已降级处理）: ', error))
}
