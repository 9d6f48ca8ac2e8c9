interface Size {
  width: number
  height: number
}

const square: Size = { width: 135, height: 135 }
const maxHeight = 200
const minSide = 100

/** The size at which a chat shows a picture, from its size in pixels and the screen's width. */
export function chatPictureSize(width: number, height: number, screen: number): Size {
  const size = fitted(width, height, screen - 180)
  return { width: Math.max(minSide, size.width), height: Math.max(minSide, size.height) }
}

function fitted(width: number, height: number, maxWidth: number): Size {
  if (width < 1 || height < 1) return square
  const ratio = height / width
  if (ratio > 0.95 && ratio < 1.05) return height > maxHeight || width > maxWidth ? square : { width, height }
  if (width < height) {
    return height > maxHeight ? { width: (width * maxHeight) / height, height: maxHeight } : { width, height }
  }
  return width > maxWidth ? { width: maxWidth, height: maxWidth * ratio } : { width, height }
}
