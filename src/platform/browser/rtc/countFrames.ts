import type { PeerFrame } from './callFrames'

/** To find a way to each other takes two apps some ten frames, and a hundred where a machine has many networks. */
const MOST_AT_ONCE = 300
const MOST_A_SECOND = 20
/** How many lines of a kind a description may have. For many more of them a browser needs seconds. */
const mostLines: readonly (readonly [RegExp, number])[] = [
  // One for the sound and one for the picture.
  [/^m=/gm, 10],
  // Rules for all codecs at once, then those for each: an app has some fifty.
  [/^a=rtcp-fb:\*/gm, 10],
  [/^a=rtcp-fb:/gm, 200],
]
/** A description has some 6000 characters. With 100,000 a browser is busy for seconds. */
const LONGEST = 20_000
/** So much of a description counts as one more frame. */
const PIECE = 1000

/**
 * Gives a function to call for each frame of the other party; it tells whether they say more than any app does.
 * Endless frames would leave this app no time, and a user who pays for the call could not even hang up.
 */
export function countFrames(): (frame: PeerFrame) => boolean {
  let left = MOST_AT_ONCE
  let countedAt = performance.now()
  return (frame) => {
    const now = performance.now()
    const sdp = 'sdp' in frame ? frame.sdp : ''
    const size = typeof sdp === 'string' ? sdp.length : Number.POSITIVE_INFINITY
    left = Math.min(MOST_AT_ONCE, left + ((now - countedAt) / 1000) * MOST_A_SECOND) - 1 - size / PIECE
    countedAt = now
    return (
      left < 0 || size > LONGEST || mostLines.some(([line, most]) => (sdp.match(line)?.length ?? 0) > most)
    )
  }
}
