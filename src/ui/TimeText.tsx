import { useSyncExternalStore } from 'react'
import { isForeground } from '~/core/appState'
import { serviceNow } from '~/core/serviceClock'

const EVERY_MS = 30_000

/**
 * A text that depends on the present time, such as "3分钟前": it changes by itself. Whatever stands around it isn't drawn
 * anew. The text must not change its height, since the row may be under the user's finger.
 */
export const TimeText = ({ at }: { at: (now: number) => string }) => useTime(at)

/** Gives a value that depends on the present time, such as the day, and draws the view anew when it changes. */
export function useTime<T extends string | number>(at: (now: number) => T): T {
  const read = () => at(serviceNow())
  return useSyncExternalStore(follow, read, read)
}

const texts = new Set<() => void>()
let stop = () => {}

function follow(look: () => void): () => void {
  texts.add(look)
  if (texts.size === 1) stop = startClock()
  return () => {
    texts.delete(look)
    if (texts.size === 0) stop()
  }
}

/** Starts the one clock of all texts. It rests in the background, and is right when the user comes back. */
function startClock(): () => void {
  let timer: ReturnType<typeof setInterval> | undefined
  const tick = () => {
    for (const look of texts) look()
  }
  const run = (isInFront: boolean) => {
    clearInterval(timer)
    if (!isInFront) return
    tick()
    timer = setInterval(tick, EVERY_MS)
  }
  const stopWatching = isForeground.subscribe(run)
  run(isForeground.state)
  return () => {
    stopWatching()
    clearInterval(timer)
  }
}
