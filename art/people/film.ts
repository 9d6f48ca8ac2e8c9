import { type PhotoKind, photo } from './photo'
import { type Person, portrait } from './portrait'
import { group, image, many, oval, path } from './svg'
import { Traits } from './traits'

/** The size of a film: as wide and high as the top of a home page, in even numbers, which the encoder needs. */
export const FILM = { width: 480, height: 588, seconds: 4, perSecond: 20 }

/** Things that drift through a film. Each takes whole turns, so that the film's end meets its beginning. */
type Drift = (traits: Traits, at: number) => string

const fall =
  (count: number, turns: number, draw: (traits: Traits, turn: number) => string): Drift =>
  (traits, at) =>
    many(count, () => {
      const [x, y, phase] = [traits.between(-20, 500), traits.next(), traits.next()]
      const down = (y + turns * at) % 1
      const aside = 26 * Math.sin(2 * Math.PI * (phase + at))
      return group(
        draw(traits, 360 * ((phase + at) % 1)),
        `translate(${x + aside} ${-30 + down * 650}) scale(${traits.between(0.6, 1.3)})`,
      )
    })

const petals = fall(14, 1, (traits, turn) =>
  group(
    path('M0 0Q9 -13 24 -5Q19 9 0 0Z', traits.pick(['#FFC2D6', '#FFDCE7', '#FFA9C6'])),
    `rotate(${turn})`,
  ),
)
const snow = fall(34, 1, (traits) => oval(0, 0, 5, 5, '#fff', traits.between(0.5, 0.95)))
const lights: Drift = (traits, at) =>
  many(13, () => {
    const [x, y, size, phase] = [
      // The lights stay at the sides, never over a face.
      (traits.chance(0.5) ? 0 : 370) + traits.between(0, 110),
      traits.between(0, 588),
      traits.between(9, 30),
      traits.next(),
    ]
    const glow = 0.5 + 0.5 * Math.sin(2 * Math.PI * (phase + at))
    const color = traits.pick(['#fff', '#FFE9A8', '#FFC7E0', '#BFE3FF'])
    return oval(x, y - 18 * Math.sin(2 * Math.PI * (phase + at)), size, size, color, 0.08 + 0.3 * glow)
  })
const drifts = [lights, petals, snow, lights]

/** A picture of a person's film, at a moment from 0 to 1. */
export function personFrame(seed: number, person: Person, at: number): string {
  const traits = new Traits(`${seed}/film`)
  const figure = portrait(seed, { outfit: 90, ...person, at })
  return image(
    FILM.width,
    FILM.height,
    `<svg width="100%" height="100%" viewBox="37 0 326 400">${figure}</svg>${traits.pick(drifts)(traits, at)}`,
  )
}

/** A picture of a film about a person's day, at a moment from 0 to 1: the camera goes slowly nearer and back. */
export function sceneFrame(seed: number, at: number, kind?: PhotoKind): string {
  const traits = new Traits(`${seed}/scene`)
  const near = 1.05 - 0.05 * Math.cos(2 * Math.PI * at)
  return image(
    FILM.width,
    FILM.height,
    group(photo(seed, kind, at), `translate(240 294) scale(${near}) translate(-240 -300)`) +
      traits.pick(drifts)(traits, at),
  )
}
