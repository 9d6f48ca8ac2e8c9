/** Nothing that moves goes so long without a word. */
const STILL_MS = 100

/** For browsers that do not tell when a scrolling area has come to rest, such as that of older iPhones. */
export function tellScrollEnds(): void {
  const timers = new WeakMap<EventTarget, ReturnType<typeof setTimeout>>()
  const scrolled = ({ target }: Event) => {
    if (!target) return
    clearTimeout(timers.get(target))
    timers.set(
      target,
      setTimeout(() => target.dispatchEvent(new Event('scrollend')), STILL_MS),
    )
  }
  document.addEventListener('scroll', scrolled, { capture: true, passive: true })
}
