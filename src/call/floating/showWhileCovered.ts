import type { ReactNode } from 'react'
import { pageStack } from '~/navigation/navigation'
import { showToast } from '~/ui/feedback/toast'
import { type LayerHandle, openLayer } from '~/ui/layers'

interface Covered {
  /** The path of the call's page. */
  readonly page: string
  isOn(): boolean
  /** The seconds until the call ends for want of the user's coins; 0 while there are enough. */
  secondsLeft(): number
  /** Draws the call's small window. */
  draw(): ReactNode
  /** Ends the call, since nobody could do so without its window. */
  hangUp(): void
  /** Aborts when the login ends. */
  readonly signal: AbortSignal
}

/**
 * Shows a small window for a call while another page lies over the call's own, above the dialogs that are open there.
 * The user then also reads when their coins run out, of which the call's page would warn them. Returns a function to run
 * when the call has changed.
 */
export function showWhileCovered(call: Covered): () => void {
  const { page, signal } = call
  let window: LayerHandle | null = null
  let wasShort = false
  const look = () => {
    const isWanted = call.isOn() && pageStack.top?.path !== page
    const seconds = call.secondsLeft()
    if (isWanted && seconds > 0 && !wasShort) showToast(`余额不足，通话将在${seconds}秒后断开`)
    wasShort = seconds > 0
    if (isWanted === (window !== null)) return
    window?.close()
    window = isWanted ? openLayer(call.draw, { level: 'window', signal, onFailed: call.hangUp }) : null
  }
  pageStack.subscribe(look, { signal })
  return look
}
