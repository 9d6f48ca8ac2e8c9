/** Does the work; false when there was nothing to do. */
type Work = () => unknown

const waiting = new Set<Work>()
let isRequested = false
let isTaken = false

/** Does the work in a frame without other work of this kind: two rows drawn at once would make a list jerk. */
export function inOwnFrame(work: Work): void {
  waiting.add(work)
  request()
}

/** Tells that urgent work has taken this frame: the waiting work is done in the next ones. */
export function takeFrame(): void {
  isTaken = true
  request()
}

function request(): void {
  if (isRequested) return
  isRequested = true
  requestAnimationFrame(() => {
    isRequested = false
    for (const work of isTaken ? [] : [...waiting]) {
      waiting.delete(work)
      if (work() !== false) break
    }
    isTaken = false
    if (waiting.size > 0) request()
  })
}
