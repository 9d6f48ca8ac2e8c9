import { currentCall, inCallProvider } from '~/core/appState'
import { userIdProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'

const calls = latest()
/** Two users may share a browser. */
const turnOfCalls = () => `calls of ${userIdProvider.state}`

/** Whether one of the user's windows is in a call, be it this one. */
export const isInAnyCall = async (): Promise<boolean> =>
  // In this order: a call may begin here while the browser is asked for the others.
  (await platform.turns.isTaken(turnOfCalls())) || inCallProvider.state

/** The app is in a call: everything else falls silent and waits, and the screen stays on. */
export const MediaInterruptHub = {
  beginCall(call: { readonly callId: number; readonly partnerId: number }): void {
    currentCall.set(call)
    if (inCallProvider.state) return
    inCallProvider.set(true)
    platform.turns.take(turnOfCalls(), calls.next())
    keepScreenOn(true)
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
