interface Size {
  readonly width: number
  readonly height: number
}

const LEAST = 150
const HIGHEST = 200

/**
 * The box of a single picture or film, known before it loads from the size in its address. `room` is how wide it
 * may be.
 */
export function singleMediaSize(address: string, room: number): Size {
  const limit = Math.max(LEAST, room)
  const given = sizeIn(address)
  const { width, height } = given ? fitted(given, limit) : { width: HIGHEST, height: HIGHEST }
  return { width: Math.max(LEAST, width), height: Math.max(LEAST, height) }
}

function fitted({ width, height }: Size, limit: number): Size {
  const ratio = height / width
  if (ratio > 0.95 && ratio < 1.05) {
    return height > HIGHEST || width > limit ? { width: HIGHEST, height: HIGHEST } : { width, height }
  }
  if (height > width) {
    return height > HIGHEST ? { width: (width * HIGHEST) / height, height: HIGHEST } : { width, height }
  }
  return width > limit ? { width: limit, height: limit * ratio } : { width, height }
}

function sizeIn(address: string): Size | null {
  const query = new URLSearchParams(address.split('?', 2)[1])
  const [width, height] = [Number(query.get('w')), Number(query.get('h'))]
  return width > 0 && height > 0 && Number.isFinite(width * height) ? { width, height } : null
}
