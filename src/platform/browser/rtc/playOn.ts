import { onReturnOrTouch } from '../onReturnOrTouch'

/**
 * Lets a call's sound or picture go on that the system has paused, as it does for another app's sound, or that the
 * browser didn't let begin without a touch.
 */
export function playOn(element: HTMLMediaElement, signal: AbortSignal): void {
  const play = () => {
    if (element.paused && element.srcObject) element.play().catch(() => {})
  }
  onReturnOrTouch(play, signal)
}
