/** Tells how many seconds are left, until 0. Goes by the clock: a page that nobody sees has slow timers, or none. */
export function countDown(seconds: number, signal: AbortSignal, tell: (secondsLeft: number) => void): void {
  const begun = performance.now()
  const count = () => {
    const secondsLeft = Math.max(0, seconds - Math.floor((performance.now() - begun) / 1000))
    if (secondsLeft === 0) clearInterval(timer)
    tell(secondsLeft)
  }
  const timer = setInterval(count, 1000)
  signal.addEventListener('abort', () => clearInterval(timer), { once: true })
  count()
}
