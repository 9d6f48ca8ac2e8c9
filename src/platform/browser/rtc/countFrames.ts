import type { PeerFrame } from './callFrames'

/** To find a way to each other takes two apps some ten frames, and a hundred where a machine has many networks. */
const MOST_AT_ONCE = 300
const MOST_A_SECOND = 20
/** An offer has one line for the sound and one for the picture. For hundreds of them a browser needs seconds. */
const MOST_LINES = 10

/**
 * Gives a function to call for each frame of the other party; it tells whether they say more than any app does.
 * Endless frames would leave this app no time, and a user who pays for the call could not even hang up.
 */
export function countFrames(): (frame: PeerFrame) => boolean {
  let left = MOST_AT_ONCE
  let countedAt = performance.now()
  return (frame) => {
    const now = performance.now()
    left = Math.min(MOST_AT_ONCE, left + ((now - countedAt) / 1000) * MOST_A_SECOND) - 1
    countedAt = now
    return left < 0 || (frame.type === 'offer' && linesIn(frame.sdp) > MOST_LINES)
  }
}

const linesIn = (sdp: string): number => String(sdp).match(/^m=/gm)?.length ?? 0
