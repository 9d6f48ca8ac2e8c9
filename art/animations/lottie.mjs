import svgpath from 'svgpath'
import { glyphs } from '../glyphs.mjs'

// A small writer of Lottie files: SVG paths become shapes, lists of [frame, value] become motion.

const rgb = (hex) =>
  [1, 3, 5].map((at) => Math.round((Number.parseInt(hex.slice(at, at + 2), 16) / 255) * 1000) / 1000)
const round = (value) => Math.round(value * 100) / 100

/** Writes a fixed value, or a motion when `given` is a list of [frame, value, ease?] steps. */
function value(given) {
  if (!Array.isArray(given?.[0])) return { a: 0, k: given }
  const steps = given.map(([t, s, ease = 'smooth'], at) => ({
    t,
    s: [s].flat(),
    ...(at < given.length - 1 && curves[ease]),
  }))
  return { a: 1, k: steps }
}
const curves = {
  smooth: { o: { x: [0.4], y: [0] }, i: { x: [0.6], y: [1] } },
  out: { o: { x: [0.2], y: [0.6] }, i: { x: [0.4], y: [1] } },
  even: { o: { x: [0.33], y: [0.33] }, i: { x: [0.67], y: [0.67] } },
  hold: { h: 1 },
}

/**
 * Turns an SVG path into Lottie's shapes, which have only cubic curves, each point with its handles relative to itself.
 */
function curvesOf(d) {
  const shapes = []
  let shape = null
  let [x, y] = [0, 0]
  const point = (px, py) => {
    shape.v.push([round(px), round(py)])
    shape.i.push([0, 0])
    shape.o.push([0, 0])
  }
  const cubic = (x1, y1, x2, y2, x3, y3) => {
    shape.o[shape.o.length - 1] = [round(x1 - x), round(y1 - y)]
    point(x3, y3)
    shape.i[shape.i.length - 1] = [round(x2 - x3), round(y2 - y3)]
  }
  svgpath(d)
    .abs()
    .unshort()
    .unarc()
    .iterate((segment, _index, startX, startY) => {
      ;[x, y] = [startX, startY]
      const [command, ...n] = segment
      if (command === 'M' || shape === null) {
        shape = { i: [], o: [], v: [], c: false }
        shapes.push(shape)
        point(command === 'M' ? n[0] : x, command === 'M' ? n[1] : y)
      }
      if (command === 'L') point(n[0], n[1])
      else if (command === 'H') point(n[0], y)
      else if (command === 'V') point(x, n[0])
      else if (command === 'C') cubic(...n)
      else if (command === 'Q') {
        const [cx, cy, ex, ey] = n
        cubic(
          x + (2 / 3) * (cx - x),
          y + (2 / 3) * (cy - y),
          ex + (2 / 3) * (cx - ex),
          ey + (2 / 3) * (cy - ey),
          ex,
          ey,
        )
      } else if (command === 'Z') {
        shape.c = true
        shape = null
      }
    })
  return shapes.map((k) => ({ ty: 'sh', ks: { a: 0, k } }))
}

const circlePath = (cx, cy, r) =>
  `M${cx - r} ${cy}A${r} ${r} 0 1 1 ${cx + r} ${cy}A${r} ${r} 0 1 1 ${cx - r} ${cy}Z`

/** The outlines of a line glyph (paths, circles and rounded boxes) as one path. */
export function glyphPath(name) {
  const parts = [...glyphs[name].matchAll(/<(\w+) ([^>]*?)\/>/g)].map(([, kind, text]) => {
    const at = Object.fromEntries(
      [...text.matchAll(/([\w-]+)="([^"]*)"/g)].map(([, key, v]) => [key, key === 'd' ? v : Number(v)]),
    )
    if (kind === 'path') return at.d
    if (kind === 'circle') return circlePath(at.cx, at.cy, at.r)
    if (kind === 'line') return `M${at.x1} ${at.y1}L${at.x2} ${at.y2}`
    return box(at.x ?? 0, at.y ?? 0, at.width, at.height, at.rx ?? 0)
  })
  return parts.join('')
}

export const circle = circlePath
export const box = (x, y, w, h, r = 0) =>
  r === 0
    ? `M${x} ${y}H${x + w}V${y + h}H${x}Z`
    : `M${x + r} ${y}H${x + w - r}A${r} ${r} 0 0 1 ${x + w} ${y + r}V${y + h - r}A${r} ${r} 0 0 1 ${x + w - r} ${y + h}H${x + r}A${r} ${r} 0 0 1 ${x} ${y + h - r}V${y + r}A${r} ${r} 0 0 1 ${x + r} ${y}Z`

/**
 * A group of shapes with one paint.
 * @param {string} d
 * @param {{ fill?: string | [string, string], stroke?: string, width?: number, opacity?: any, trim?: any, across?: [number, number, number, number] }} paint
 */
export function shape(d, { fill, stroke, width = 2, opacity = 100, trim, across = [0, 0, 24, 24] }) {
  const it = curvesOf(d)
  if (trim) it.push({ ty: 'tm', s: value(0), e: value(trim), o: value(0), m: 1 })
  if (typeof fill === 'string') it.push({ ty: 'fl', c: value([...rgb(fill), 1]), o: value(opacity), r: 1 })
  else if (fill) {
    const k = [0, ...rgb(fill[0]), 1, ...rgb(fill[1])]
    it.push({
      ty: 'gf',
      t: 1,
      g: { p: 2, k: { a: 0, k } },
      s: value(across.slice(0, 2)),
      e: value(across.slice(2)),
      o: value(opacity),
      r: 1,
    })
  }
  if (stroke)
    it.push({ ty: 'st', c: value([...rgb(stroke), 1]), o: value(opacity), w: value(width), lc: 2, lj: 2 })
  it.push({ ty: 'tr', p: value([0, 0]), a: value([0, 0]), s: value([100, 100]), r: value(0), o: value(100) })
  return { ty: 'gr', it }
}

/**
 * A moving layer of shapes, of which the first lies on top. `anchor` is the point of the shapes that lies on `at`;
 * `scale` is in percent.
 */
export const layer = (
  shapes,
  { anchor = [0, 0], at = anchor, scale = 100, turn = 0, opacity = 100, from = 0, to } = {},
) => ({
  ty: 4,
  from,
  to,
  shapes,
  ks: {
    a: value(anchor),
    p: value(at),
    s: value(
      Array.isArray(scale)
        ? scale.map(([t, s, ease]) => [t, [s, s].flat().slice(0, 2), ease])
        : [scale, scale],
    ),
    r: value(turn),
    o: value(opacity),
  },
})

/** The whole file. The first layer lies on top; a frame is a thirtieth of a second. */
export const animation = (width, height, frames, layers) => ({
  json: {
    v: '5.7.0',
    fr: 30,
    ip: 0,
    op: frames,
    w: width,
    h: height,
    ddd: 0,
    assets: [],
    layers: layers.flat().map(({ from, to, ...rest }, at) => ({
      ind: at + 1,
      ddd: 0,
      sr: 1,
      st: 0,
      bm: 0,
      ao: 0,
      ip: from,
      op: to ?? frames,
      ...rest,
    })),
  },
})
