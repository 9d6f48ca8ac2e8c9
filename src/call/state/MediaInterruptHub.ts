import { currentCall, inCallProvider } from '~/core/appState'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'

/** The app is in a call: everything else falls silent and waits, and the screen stays on. */
export const MediaInterruptHub = {
  beginCall(call: { readonly callId: number; readonly partnerId: number }): void {
    currentCall.set(call)
    if (inCallProvider.state) return
    inCallProvider.set(true)
    keepScreenOn(true)
  },

  endCall(): void {
    currentCall.set(null)
    inCallProvider.set(false)
    keepScreenOn(false)
  },
}

function keepScreenOn(on: boolean): void {
  const { wakeLock } = platform
  const done = on ? wakeLock.enable() : wakeLock.disable()
  done.catch((error) => log.error('设置屏幕常亮失败（已降级处理）: ', error))
}
