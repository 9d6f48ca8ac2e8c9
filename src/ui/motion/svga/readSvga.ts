import { readFields, readNumbers } from './readFields'
import type { Matrix, SvgaFrame, SvgaShape, SvgaSprite } from './SvgaMovie'

/** The content of an SVGA file, with its pictures still encoded. */
export interface SvgaFile {
  width: number
  height: number
  fps: number
  frames: number
  files: Map<string, Uint8Array>
  sprites: SvgaSprite[]
}

const USUAL_FPS = 20
const unmoved: Matrix = [1, 0, 0, 1, 0, 0]
const utf8 = new TextDecoder()
const words = (value: unknown) => utf8.decode(value as Uint8Array)
const matrixOf = (value: unknown) => readNumbers(value as Uint8Array, 6) as unknown as Matrix

/** Reads the bytes of a file that is no longer compressed. */
export function readSvga(bytes: Uint8Array): SvgaFile {
  const file: SvgaFile = { width: 0, height: 0, fps: 0, frames: 0, files: new Map(), sprites: [] }
  readFields(bytes, (number, value) => {
    if (typeof value === 'number') return
    if (number === 2) {
      const [width = 0, height = 0, fps = 0, frames = 0] = readNumbers(value, 4)
      Object.assign(file, { width, height, fps: fps || USUAL_FPS, frames })
    } else if (number === 3) {
      let key = ''
      readFields(value, (part, content) => {
        if (part === 1) key = words(content)
        else file.files.set(key, content as Uint8Array)
      })
    } else if (number === 4) file.sprites.push(readSprite(value))
  })
  if (!(file.width > 0 && file.height > 0 && file.frames > 0)) throw new TypeError('Not an SVGA animation')
  return file
}

function readSprite(bytes: Uint8Array): SvgaSprite {
  const sprite = { key: '', matte: '', frames: [] as SvgaFrame[] }
  readFields(bytes, (number, value) => {
    if (number === 1) sprite.key = words(value)
    else if (number === 2) sprite.frames.push(readFrame(value as Uint8Array, sprite.frames.at(-1)))
    else if (number === 3) sprite.matte = words(value)
  })
  return sprite
}

const KEEP = 3

function readFrame(bytes: Uint8Array, before: SvgaFrame | undefined): SvgaFrame {
  let [opacity, width, height] = [0, 0, 0]
  let matrix = unmoved
  let clip: Path2D | null = null
  let shapes: readonly SvgaShape[] = []
  readFields(bytes, (number, value) => {
    if (number === 1) opacity = value as number
    else if (number === 2) [, , width = 0, height = 0] = readNumbers(value as Uint8Array, 4)
    else if (number === 3) matrix = matrixOf(value)
    else if (number === 4) clip = words(value) === '' ? null : new Path2D(words(value))
    else if (number === 5) {
      const shape = readShape(value as Uint8Array)
      shapes = shape === KEEP ? (before?.shapes ?? []) : [...shapes, shape]
    }
  })
  return { opacity, width, height, matrix, clip, shapes }
}

const caps = ['butt', 'round', 'square'] as const
const joins = ['miter', 'round', 'bevel'] as const

/** Reads a shape; `KEEP` means the shapes of the frame before. */
function readShape(bytes: Uint8Array): SvgaShape | typeof KEEP {
  let type = 0
  let path = new Path2D()
  let matrix = unmoved
  let style: Omit<SvgaShape, 'path' | 'matrix'> = readStyle(new Uint8Array())
  readFields(bytes, (number, value) => {
    if (typeof value === 'number') {
      if (number === 1) type = value
    } else if (number === 2) readFields(value, (_, d) => (path = new Path2D(words(d))))
    else if (number === 3) {
      const [x = 0, y = 0, width = 0, height = 0, radius = 0] = readNumbers(value, 5)
      path.roundRect(x, y, width, height, Math.max(0, radius))
    } else if (number === 4) {
      const [x = 0, y = 0, radiusX = 0, radiusY = 0] = readNumbers(value, 4)
      path.ellipse(x, y, Math.abs(radiusX), Math.abs(radiusY), 0, 0, 2 * Math.PI)
    } else if (number === 10) style = readStyle(value)
    else if (number === 11) matrix = matrixOf(value)
  })
  return type === KEEP ? KEEP : { path, matrix, ...style }
}

function readStyle(bytes: Uint8Array): Omit<SvgaShape, 'path' | 'matrix'> {
  const colors: (string | null)[] = [null, null]
  readFields(bytes, (number, value) => {
    if (typeof value === 'number') return
    const [r = 0, g = 0, b = 0, a = 0] = readNumbers(value, 4)
    colors[number - 1] = `rgb(${r * 255} ${g * 255} ${b * 255} / ${a})`
  })
  const [, , lineWidth = 0, cap = 0, join = 0, miterLimit = 0, length = 0, gap = 0, offset = 0] = readNumbers(
    bytes,
    9,
  )
  return {
    fill: colors[0] ?? null,
    stroke: colors[1] ?? null,
    lineWidth,
    lineCap: caps[cap] ?? 'butt',
    lineJoin: joins[join] ?? 'miter',
    miterLimit: miterLimit || 10,
    dash: [length, gap, offset],
  }
}
