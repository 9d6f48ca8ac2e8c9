/** The largest box, in bytes, that is searched. Boxes that describe a film are small, however long the film is. */
const LARGEST = 32 * 1024 * 1024
const HEADER = 16
/** The boxes in which cameras and editors tell where and with what a film was taken. No player needs them. */
const notes = new Set(['udta', 'meta', 'uuid'])
const holdsBoxes = new Set(['moov', 'trak'])

/**
 * Gives the same film without the notes of the phone that has taken it, such as the place and its own model. No size
 * changes, since the film's descriptions say at which byte the pictures are.
 */
export async function withoutNotes(film: Blob): Promise<Blob> {
  const parts: BlobPart[] = []
  let copied = 0
  for (let at = 0; at + 8 <= film.size; ) {
    const box = readBox(new DataView(await film.slice(at, at + HEADER).arrayBuffer()), 0, film.size - at)
    if (!box) break
    if (box.name !== 'mdat' && box.size <= LARGEST) {
      const bytes = new Uint8Array(await film.slice(at, at + box.size).arrayBuffer())
      if (hideNotes(bytes)) {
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

/** Turns the notes into empty space, which players skip. */
function hideNotes(bytes: Uint8Array): boolean {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  let found = false
  for (let at = 0; at + 8 <= bytes.length; ) {
    const box = readBox(view, at, bytes.length - at)
    if (!box) break
    const content = bytes.subarray(at + box.head, at + box.size)
    if (notes.has(box.name)) {
      bytes.set(new TextEncoder().encode('free'), at + 4)
      content.fill(0)
      found = true
    } else if (holdsBoxes.has(box.name)) found = hideNotes(content) || found
    at += box.size
  }
  return found
}
