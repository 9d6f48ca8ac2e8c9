/** Work on the pixels of pictures, done by the browser that draws the app. */

/** Reads a picture upright, whichever way the camera was held. Rejects when it is none. */
export function readPicture(file: Blob): Promise<ImageBitmap> {
  return createImageBitmap(file, { imageOrientation: 'from-image' })
}

/** Draws on a white ground: JPEG knows no transparency. */
export function paintJpeg(
  width: number,
  height: number,
  quality: number,
  draw: (context: CanvasRenderingContext2D) => void,
): Promise<Blob> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width))
  canvas.height = Math.max(1, Math.round(height))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('No canvas')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  draw(context)
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (blob) => {
        // Phones count the pixels of every living canvas.
        canvas.width = 0
        if (blob) resolve(blob)
        else reject(new Error('The picture could not be written'))
      },
      'image/jpeg',
      quality,
    )
  })
}
