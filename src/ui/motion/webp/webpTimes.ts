/** The length of one round of an animated WebP, in ms, and the place in the file of its number of rounds. */
export interface WebpTimes {
  readonly roundMs: number
  /** The place of the number of rounds; -1 for a picture that does not move. */
  readonly loopCountAt: number
}

/** Reads the times from the file's chunks. Each has a name of four letters, a length, and so many bytes, made even. */
export function webpTimes(bytes: Uint8Array): WebpTimes {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  let roundMs = 0
  let loopCountAt = -1
  for (let at = 12; at + 8 <= bytes.length; ) {
    const name = String.fromCharCode(...bytes.subarray(at, at + 4))
    const length = view.getUint32(at + 4, true)
    const body = at + 8
    if (name === 'ANIM' && body + 6 <= bytes.length) loopCountAt = body + 4
    if (name === 'ANMF' && body + 16 <= bytes.length) roundMs += view.getUint32(body + 12, true) & 0xffffff
    at = body + length + (length % 2)
  }
  return { roundMs, loopCountAt }
}

/** Copies an animation with another number of rounds; 0 is for ever. */
export function withLoopCount(bytes: Uint8Array, loopCount: number): Uint8Array<ArrayBuffer> {
  const copy = new Uint8Array(bytes)
  const { loopCountAt } = webpTimes(bytes)
  if (loopCountAt >= 0) new DataView(copy.buffer).setUint16(loopCountAt, loopCount, true)
  return copy
}
