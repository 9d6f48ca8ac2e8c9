import { currentCall, inCallProvider } from '~/core/appState'
import { turnOfCalls } from '~/core/isInAnyCall'
import { latest } from '~/core/signals'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'

const calls = latest()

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
