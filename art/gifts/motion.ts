import { group } from '../people/svg'
import { Traits } from '../people/traits'

export const WIDTH = 360
export const HEIGHT = 480
export const center = { x: WIDTH / 2, y: HEIGHT / 2 }

/** Draws a part of an effect as it is at a moment; `part` goes from 0 at the beginning to 1 at the end. */
export type Scene = (part: number) => string

export interface Place {
  readonly x: number
  readonly y: number
  readonly scale?: number
  readonly turn?: number
  readonly opacity?: number
}

/** How far something has got between two moments, from 0 to 1. */
export const between = (part: number, from: number, to: number): number =>
  Math.min(1, Math.max(0, (part - from) / (to - from)))

/** Changes an even way from 0 to 1 into one that is fast at first. */
export const easeOut = (way: number): number => 1 - (1 - way) ** 3
/** Changes an even way from 0 to 1 into one that is slow at first. */
export const easeIn = (way: number): number => way ** 3
/** Changes an even way from 0 to 1 into one that goes a little too far, and back. */
export const spring = (way: number): number => 1 + 2.7 * (way - 1) ** 3 + 1.7 * (way - 1) ** 2

/** How visible a thing is that appears at the beginning and disappears at the end, from 0 to 1. */
export const fade = (part: number, coming = 0.08, going = 0.15): number =>
  Math.min(between(part, 0, coming), 1 - between(part, 1 - going, 1))

/** Puts a drawing, whose middle is at 0, 0, at a place. */
export const put = (drawing: string, { x, y, scale = 1, turn = 0, opacity = 1 }: Place): string =>
  opacity <= 0.01 || scale <= 0.01
    ? ''
    : `<g opacity="${opacity.toFixed(2)}">${group(drawing, `translate(${x.toFixed(1)} ${y.toFixed(1)}) rotate(${turn.toFixed(1)}) scale(${scale.toFixed(3)})`)}</g>`

interface Bit {
  readonly x: number
  readonly size: number
  readonly start: number
  readonly sway: number
  readonly drawing: string
}

/** Small things, each with a place, a size and a time of its own, which are the same at each run. */
function bits(count: number, drawings: readonly string[], sizes: readonly [number, number]): Bit[] {
  const chance = new Traits(`${count} ${drawings.length} ${drawings[0]?.length}`)
  return Array.from({ length: count }, (_, at) => ({
    x: chance.between(10, WIDTH - 10),
    size: chance.between(...sizes),
    start: (at / count) * 0.55,
    sway: chance.between(-1, 1),
    drawing: drawings[at % drawings.length] ?? '',
  }))
}

type Sizes = readonly [number, number]

/** Draws small things of which each goes its way in its own time. `placeOf` gets the way from 0 to 1. */
function drifting(
  count: number,
  drawings: readonly string[],
  sizes: Sizes,
  placeOf: (way: number, bit: Bit) => Place,
): Scene {
  const all = bits(count, drawings, sizes)
  return (part) =>
    all.map((bit) => put(bit.drawing, placeOf(between(part, bit.start, bit.start + 0.45), bit))).join('')
}

export const falling = (count: number, drawings: readonly string[], sizes: Sizes = [0.6, 1.2]): Scene =>
  drifting(count, drawings, sizes, (way, { x, size, sway }) => ({
    x: x + 34 * sway * Math.sin(way * 5),
    y: -30 + way * (HEIGHT + 60),
    scale: size,
    turn: 280 * sway * way,
    opacity: fade(way, 0.05, 0.2),
  }))

export const rising = (count: number, drawings: readonly string[], sizes: Sizes = [0.6, 1.2]): Scene =>
  drifting(count, drawings, sizes, (way, { x, size, sway }) => ({
    x: x + 22 * Math.sin(way * 7 + 3 * sway),
    y: HEIGHT + 30 - easeOut(way) * (HEIGHT * (0.62 + 0.3 * Math.abs(sway))),
    scale: size * spring(between(way, 0, 0.4)),
    turn: 18 * Math.sin(way * 6 + sway),
    opacity: fade(way, 0.1, 0.35),
  }))

/** Draws small things that fly apart from a point. */
export function bursting(
  count: number,
  drawings: readonly string[],
  { x, y, from = 0.1, reach = 190 }: { x: number; y: number; from?: number; reach?: number },
): Scene {
  const all = bits(count, drawings, [0.5, 1.1])
  return (part) => {
    const way = between(part, from, from + 0.5)
    if (way === 0 || way === 1) return ''
    return all
      .map(({ size, sway, drawing }, at) => {
        const angle = (at / count) * 2 * Math.PI + 0.5 * sway
        const far = easeOut(way) * reach * (0.55 + 0.45 * Math.abs(sway))
        return put(drawing, {
          x: x + far * Math.cos(angle),
          y: y + far * Math.sin(angle) + 70 * way * way,
          scale: size,
          turn: 200 * sway * way,
          opacity: 1 - easeIn(way),
        })
      })
      .join('')
  }
}
