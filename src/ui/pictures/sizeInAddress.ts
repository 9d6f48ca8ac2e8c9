export interface Size {
  readonly width: number
  readonly height: number
}

/**
 * The size that the service has written into the address of a picture or page, as in "…/a.jpg?w=600&h=400"; null when
 * there is none.
 */
export function sizeInAddress(address: string): Size | null {
  const query = new URLSearchParams(address.split(/[?#]/, 2)[1])
  const [width, height] = [Number(query.get('w')), Number(query.get('h'))]
  return width > 0 && height > 0 && Number.isFinite(width * height) ? { width, height } : null
}
