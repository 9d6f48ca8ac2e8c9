import { drawText } from '../../pictures/canvasText'
import type { SvgaFrame, SvgaMovie, SvgaSprite } from './SvgaMovie'

type Context = CanvasRenderingContext2D

/** Draws one frame over the whole canvas. */
export function drawSvga(context: Context, movie: SvgaMovie, frame: number): void {
  const { canvas } = context
  context.reset()
  context.scale(canvas.width / movie.width, canvas.height / movie.height)
  const mattes = new Set(movie.sprites.map(({ matte }) => matte).filter(Boolean))
  for (const sprite of movie.sprites) {
    if (mattes.has(sprite.key)) continue
    const matte = sprite.matte && movie.sprites.find(({ key }) => key === sprite.matte)
    if (matte) drawMasked(context, movie, sprite, matte, frame)
    else drawSprite(context, movie, sprite, frame)
  }
}

function drawSprite(context: Context, movie: SvgaMovie, { key, frames }: SvgaSprite, at: number): void {
  const frame = frames[at]
  if (!frame || frame.opacity <= 0) return
  context.save()
  context.globalAlpha *= Math.min(1, frame.opacity)
  context.transform(...frame.matrix)
  if (frame.clip) context.clip(frame.clip)
  const picture = movie.pictures.get(key)
  if (picture) context.drawImage(picture, 0, 0, frame.width, frame.height)
  drawShapes(context, frame)
  const text = movie.texts.get(key)
  if (text) drawText(context, text, { x: frame.width / 2, y: frame.height / 2 })
  context.restore()
}

function drawShapes(context: Context, { shapes }: SvgaFrame): void {
  for (const shape of shapes) {
    context.save()
    context.transform(...shape.matrix)
    if (shape.fill) {
      context.fillStyle = shape.fill
      context.fill(shape.path)
    }
    if (shape.stroke && shape.lineWidth > 0) {
      const { lineWidth, lineCap, lineJoin, miterLimit } = shape
      const [length, gap, offset] = shape.dash
      Object.assign(context, { strokeStyle: shape.stroke, lineWidth, lineCap, lineJoin, miterLimit })
      context.setLineDash(length > 0 || gap > 0 ? [length, gap] : [])
      context.lineDashOffset = offset
      context.stroke(shape.path)
    }
    context.restore()
  }
}

/** Canvases for masked sprites, used again for each sprite of each frame. */
const sheets: (Context | null)[] = []

/**
 * Draws a sprite on a canvas of its own, removes all that doesn't lie under the matte, and copies the rest to the
 * movie.
 */
function drawMasked(context: Context, movie: SvgaMovie, sprite: SvgaSprite, matte: SvgaSprite, at: number) {
  const { width, height } = context.canvas
  const [seen, mask] = [sprite, matte].map((one, index) => {
    const sheet = sheets[index] ?? document.createElement('canvas').getContext('2d')
    sheets[index] = sheet
    if (!sheet) return null
    // Setting its size empties a canvas.
    Object.assign(sheet.canvas, { width, height })
    sheet.setTransform(context.getTransform())
    drawSprite(sheet, movie, one, at)
    return sheet
  })
  if (!seen || !mask) return
  seen.resetTransform()
  seen.globalCompositeOperation = 'destination-in'
  seen.drawImage(mask.canvas, 0, 0)
  context.save()
  context.resetTransform()
  context.drawImage(seen.canvas, 0, 0)
  context.restore()
}
