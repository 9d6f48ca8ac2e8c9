const HEADER = 16
/** The part that describes a film is small, however long the film is. */
const LARGEST = 32 * 1024 * 1024

/**
 * The same film without the place where it was taken. Phones write it into the description of an MP4 as
 * "+31.2304+121.4737/", for everybody to read who gets the film.
 */
export async function withoutPosition(film: Blob): Promise<Blob> {
  const found = await findDescription(film)
  if (!found) return film
  const [start, end] = found
  const bytes = new Uint8Array(await film.slice(start, end).arrayBuffer())
  const text = new TextDecoder('latin1').decode(bytes)
  const positions = [...text.matchAll(/[+-]\d\d\.\d+[+-]\d{3}\.\d+(?:[+-]\d+(?:\.\d+)?)?/g)]
  if (positions.length === 0) return film
  for (const { index, 0: position } of positions) {
    const zeros = position.replace(/\d/g, '0').replaceAll('-', '+')
    bytes.set(new TextEncoder().encode(zeros), index)
  }
  return new Blob([film.slice(0, start), bytes, film.slice(end)], { type: film.type })
}

/** Where the box "moov" begins and ends; boxes follow each other, each with its size and name before it. */
async function findDescription(film: Blob): Promise<readonly [start: number, end: number] | null> {
  for (let at = 0; at + 8 <= film.size; ) {
    const view = new DataView(await film.slice(at, at + HEADER).arrayBuffer())
    const name = String.fromCharCode(...[4, 5, 6, 7].map((i) => view.getUint8(i)))
    const short = view.getUint32(0)
    const isLong = short === 1 && view.byteLength === HEADER
    const size = short === 0 ? film.size - at : isLong ? Number(view.getBigUint64(8)) : short
    if (name === 'moov') return size <= LARGEST ? [at, at + size] : null
    if (size < 8) return null
    at += size
  }
  return null
}
