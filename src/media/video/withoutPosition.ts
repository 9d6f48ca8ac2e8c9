/** The largest box, in bytes, that is searched. Boxes that describe a film are small, however long the film is. */
const LARGEST = 32 * 1024 * 1024
const HEADER = 16
/** The boxes that may hold a place, in numbers or in notes of a camera or an editor. */
const tellsPlace = new Set(['loci', 'XMP_', 'uuid'])
const holdsBoxes = new Set(['moov', 'trak', 'udta'])

/**
 * Gives the same film without the place where it was taken, which phones write into an MP4's descriptions. No size
 * changes, since the descriptions say at which byte the pictures are.
 */
export async function withoutPosition(film: Blob): Promise<Blob> {
  const parts: BlobPart[] = []
  let copied = 0
  for (let at = 0; at + 8 <= film.size; ) {
    const box = readBox(new DataView(await film.slice(at, at + HEADER).arrayBuffer()), 0, film.size - at)
    if (!box) break
    if (box.name !== 'mdat' && box.size <= LARGEST) {
      const bytes = new Uint8Array(await film.slice(at, at + box.size).arrayBuffer())
      const hidBoxes = hideBoxes(bytes)
      if (hidePositions(bytes) || hidBoxes) {
        parts.push(film.slice(copied, at), bytes)
        copied = at + box.size
      }
    }
    at += box.size
  }
  return copied === 0 ? film : new Blob([...parts, film.slice(copied)], { type: film.type })
}

interface Box {
  readonly name: string
  readonly size: number
  /** The number of bytes before the content. */
  readonly head: number
}

/** Reads the size and name of the box at a position. The last box of a file may have no size and fill the rest. */
function readBox(view: DataView, at: number, room: number): Box | null {
  const name = String.fromCharCode(...[4, 5, 6, 7].map((i) => view.getUint8(at + i)))
  const short = view.getUint32(at)
  const isLong = short === 1 && at + HEADER <= view.byteLength
  const size = short === 0 ? room : isLong ? Number(view.getBigUint64(at + 8)) : short
  const head = isLong ? HEADER : 8
  return size < head ? null : { name, size: Math.min(size, room), head }
}

/** Turns the boxes that tell a place into empty space, which players skip. */
function hideBoxes(bytes: Uint8Array): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  let found = false
  for (let at = 0; at + 8 <= bytes.length; ) {
    const box = readBox(view, at, bytes.length - at)
    if (!box) break
    const content = bytes.subarray(at + box.head, at + box.size)
    if (tellsPlace.has(box.name)) {
      bytes.set(new TextEncoder().encode('free'), at + 4)
      content.fill(0)
      found = true
    } else if (holdsBoxes.has(box.name)) found = hideBoxes(content) || found
    at += box.size
  }
  return found
}

/** Replaces texts such as "+31.2304+121.4737/" by zeros. */
function hidePositions(bytes: Uint8Array): boolean {
  const text = new TextDecoder('latin1').decode(bytes)
  const positions = [...text.matchAll(/[+-]\d\d\.\d+[+-]\d{3}\.\d+(?:[+-]\d+(?:\.\d+)?)?/g)]
  for (const { index, 0: position } of positions) {
    const zeros = position.replace(/\d/g, '0').replaceAll('-', '+')
    bytes.set(new TextEncoder().encode(zeros), index)
  }
  return positions.length > 0
}
