import { glyphs } from './glyphs.mjs'

/** The colours of each edition, from the palest to the deepest. */
const palettes = {
  common: ['#FFF0F7', '#FFE1EF', '#FFB3D6', '#FF8AC4', '#FF4DA6', '#D91E6B'],
  nolo: ['#FFF0EB', '#FFE4DA', '#FFB199', '#FF8A5C', '#FF5B4D', '#D92D20'],
}
const paletteOf = (edition) => {
  const [wash, pale, mist, light, full, deep] = palettes[edition] ?? palettes.common
  return { wash, pale, mist, light, full, deep, tone: [light, full] }
}
/** The brand's colours in the edition that is being built. */
export const brand = paletteOf(process.env.VITE_EDITION)
/** The colours of the `nolo` edition, for pictures that only this edition has. */
export const noloBrand = paletteOf('nolo')

export const color = {
  ink: '#333333',
  grey: '#999999',
  mist: '#C9CFD6',
  page: '#F7F7F7',
  sun: '#FFC53D',
  pink: '#FF4DA6',
  violet: '#8B6CFF',
  blue: '#4DA3FF',
  sky: '#58CEFF',
  mint: '#2CC99A',
  green: '#34C759',
  red: '#FF3B30',
}

/** Pairs of colours for gradients, from light to deep. Every tinted tile, badge and ground has one of these. */
export const tone = {
  rose: ['#FF8FB8', '#FF4D8D'],
  sun: ['#FFD45E', '#FFA52E'],
  violet: ['#B7A0FF', '#8B6CFF'],
  blue: ['#7CC4FF', '#4D94FF'],
  mint: ['#5FE0B7', '#22BE93'],
  green: ['#6BE38A', '#2DC653'],
  grey: ['#D9DEE4', '#B9C1CB'],
  night: ['#3B2A6B', '#1E1640'],
  gold: ['#FFE7B0', '#F2B95C'],
}

/**
 * One picture: its size as shown in the app, the SVG, and how many pixels a shown pixel gets.
 * @param {number} width @param {number} height @param {string} body
 * @param {{ scale?: number, box?: [number, number] }} [options] box: the grid that the body is drawn on
 */
export function picture(width, height, body, { scale = 3, box = [width, height] } = {}) {
  const size = `width="${width * scale}" height="${height * scale}" viewBox="0 0 ${box[0]} ${box[1]}"`
  return { svg: `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${body}</svg>` }
}

/** A linear gradient to refer to as url(#id); the angle is 0 for left to right, 90 for top to bottom. */
export function gradient(id, colors, angle = 60) {
  const turn = (angle * Math.PI) / 180
  const [x, y] = [Math.cos(turn) / 2, Math.sin(turn) / 2]
  const stops = colors.map((c, i) => {
    const [value, opacity = 1] = [c].flat()
    return `<stop offset="${i / (colors.length - 1)}" stop-color="${value}" stop-opacity="${opacity}"/>`
  })
  return `<linearGradient id="${id}" x1="${0.5 - x}" y1="${0.5 - y}" x2="${0.5 + x}" y2="${0.5 + y}">${stops.join('')}</linearGradient>`
}

export function radial(id, colors, [cx, cy, r] = [0.5, 0.5, 0.5]) {
  const stops = colors.map((c, i) => {
    const [value, opacity = 1] = [c].flat()
    return `<stop offset="${i / (colors.length - 1)}" stop-color="${value}" stop-opacity="${opacity}"/>`
  })
  return `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops.join('')}</radialGradient>`
}

/** A soft round light. A picture may have each colour once at each strength. */
export function glow(x, y, r, fill, opacity = 1) {
  const id = `glow${fill.slice(1)}${Math.round(opacity * 100)}`
  const steps = [
    [fill, opacity],
    [fill, opacity * 0.5],
    [fill, 0],
  ]
  return `<defs>${radial(id, steps)}</defs><circle cx="${x}" cy="${y}" r="${r}" fill="url(#${id})"/>`
}

export const blur = (id, amount) =>
  `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${amount}"/></filter>`

/** Moves, scales and turns a body; `size` is the new length of a side that was `from` long. */
export const place = (body, x, y, size = 1, from = 1, turn = 0) =>
  `<g transform="translate(${x} ${y}) scale(${size / from})${turn ? ` rotate(${turn} ${from / 2} ${from / 2})` : ''}">${body}</g>`

export function glyph(
  name,
  { color: stroke = color.ink, fill = 'none', width = 2, x = 0, y = 0, size = 24, turn = 0 } = {},
) {
  const body = glyphs[name]
  if (!body) throw new Error(`no glyph ${name}`)
  const look = `fill="${fill}" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"`
  return place(`<g ${look}>${body.replaceAll('currentColor', stroke)}</g>`, x, y, size, 24, turn)
}

/** A plain line icon. */
export const icon = (name, stroke = color.ink, size = 24, options = {}) =>
  picture(size, size, glyph(name, { color: stroke, ...options }), { box: [24, 24] })

/** A line icon whose inside is softly tinted with the second colour. */
export const duo = (name, stroke, tint, size = 24) =>
  picture(size, size, glyph(name, { color: stroke, fill: tint, width: 1.8 }), { box: [24, 24] })

/** A white glyph on a gradient tile: a circle, or a rounded square. */
export function tile(
  name,
  colors,
  size = 48,
  { round = true, inner = 0.52, white = '#fff', fill = 'none' } = {},
) {
  const edge = (1 - inner) * 50
  const shape = round ? '<circle cx="50" cy="50" r="50"' : '<rect width="100" height="100" rx="30"'
  const body =
    `<defs>${gradient('g', colors)}</defs>${shape} fill="url(#g)"/>` +
    `<path d="M14 46A36 36 0 0 1 46 13" fill="none" stroke="#fff" stroke-width="5" stroke-linecap="round" opacity=".3"/>` +
    glyph(name, { color: white, fill, x: edge, y: edge, size: inner * 100 })
  return picture(size, size, body, { box: [100, 100] })
}

export const heart =
  'M50 88C22 68 8 52 8 33C8 19 19 9 31 9C39 9 46 13 50 20C54 13 61 9 69 9C81 9 92 19 92 33C92 52 78 68 50 88Z'

export const sparkle = (x, y, r, fill = '#fff', opacity = 1) =>
  `<path d="M${x} ${y - r}Q${x + r * 0.15} ${y - r * 0.15} ${x + r} ${y}Q${x + r * 0.15} ${y + r * 0.15} ${x} ${y + r}Q${x - r * 0.15} ${y + r * 0.15} ${x - r} ${y}Q${x - r * 0.15} ${y - r * 0.15} ${x} ${y - r}Z" fill="${fill}" opacity="${opacity}"/>`

// The letters are strokes, so that no machine needs a font. Each stands on a grid 14 high.
const letters = {
  0: [8, 'M4 1C1 1 1 4 1 7S1 13 4 13 7 10 7 7 7 1 4 1Z'],
  1: [5, 'M1 3.5L4 1V13'],
  2: [8, 'M1 4C1 2 2.3 1 4 1S7 2.2 7 4C7 7 1 9.5 1 13H7'],
  3: [
    8,
    'M1 2.5C1.8 1.5 2.8 1 4 1C6 1 7 2.2 7 3.8S5.7 6.6 3.5 6.6C5.8 6.6 7.2 7.8 7.2 9.8S5.8 13 4 13C2.6 13 1.6 12.5 1 11.5',
  ],
  4: [9, 'M6 13V1L1 9.5H8'],
  5: [8, 'M7 1H2L1.5 6.5C2.2 5.8 3 5.5 4 5.5C6 5.5 7.2 7 7.2 9.2S5.8 13 4 13C2.8 13 1.7 12.5 1 11.5'],
  6: [8, 'M6.5 2C4 .5 1 3 1 9C1 11.5 2.2 13 4 13S7.2 11.4 7.2 9.4 6 5.8 4.2 5.8 1 7.2 1 9'],
  7: [8, 'M1 1H7L3 13'],
  8: [
    8,
    'M4 6.5C2.3 6.5 1.3 5.3 1.3 3.8S2.3 1 4 1 6.7 2.3 6.7 3.8 5.7 6.5 4 6.5C2 6.5.8 7.9.8 9.7S2 13 4 13 7.2 11.5 7.2 9.7 6 6.5 4 6.5Z',
  ],
  9: [8, 'M1.5 12C4 13.5 7 11 7 5C7 2.5 5.8 1 4 1S.8 2.6.8 4.6 2 8.2 3.8 8.2 7 6.8 7 5'],
  V: [10, 'M1 1L5 13L9 1'],
  I: [3, 'M1.5 1V13'],
  P: [9, 'M1 13V1H4.5C7 1 8 2.6 8 4.5S7 8 4.5 8H1'],
  A: [10, 'M1 13L5 1L9 13M2.6 9H7.4'],
  L: [7, 'M1 1V13H6'],
  v: [7, 'M1 5L3.5 13L6 5'],
  z: [8, 'M1 1H7L1 13H7'],
  '+': [9, 'M4.5 3.5V10.5M1 7H8'],
  免: [
    13,
    'M5 .5L2 4M4.6 1.5H9L7.6 4M2.2 4H11V8H2.2ZM6.6 4V8M6 8Q5.4 11.6 1.2 13.4M8.2 8V12Q8.2 13.2 9.4 13.2H12.2V11.2',
  ],
  费: [
    13,
    'M2 1.6H11V3.7H2.4L1.8 5.9H12V7.6M5 0V4Q5 6.8 1.4 8.2M8.3 0V8M3 12V9.4H10.4V12M6.7 10.6Q6.6 12.8 1.8 14M8 12.4L11.8 14',
  ],
}

/** A text of drawn letters, `height` high. `x` is its left end, or with `center` its middle. */
export function word(text, { x, y, height, fill = '#fff', width = 2, center = false, slant = 0 }) {
  let at = 0
  const parts = [...text].map((letter) => {
    const [advance, d] = letters[letter]
    const part = `<path d="${d}" transform="translate(${at} 0)"/>`
    at += advance + 2.2
    return part
  })
  const scale = height / 14
  const left = center ? x - ((at - 2.2) * scale) / 2 : x
  return `<g transform="translate(${left} ${y}) scale(${scale}) skewX(${-slant})" fill="none" stroke="${fill}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round">${parts.join('')}</g>`
}
