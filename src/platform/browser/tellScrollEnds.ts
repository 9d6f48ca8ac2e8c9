/** The time without a scroll event after which an area has come to rest. */
const STILL_MS = 100

/** Sends "scrollend" events in browsers that have none, such as those of older iPhones. */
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
