/** Runs the listener when the user comes back to the app or touches the screen, until the signal aborts. */
export function onReturnOrTouch(listener: () => void, signal: AbortSignal): void {
  addEventListener('pointerup', listener, { capture: true, signal })
  document.addEventListener('visibilitychange', () => document.hidden || listener(), { signal })
}
