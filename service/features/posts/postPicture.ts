import { glyphs } from '../../../art/glyphs.mjs'
import { FILM, personFrame, sceneFrame } from '../../../art/people/film'
import { photo, photoKinds } from '../../../art/people/photo'
import { portrait } from '../../../art/people/portrait'
import { type FileCall, svg } from '../../files'
import type { StoredObject } from '../../ObjectStore'
import { filmed } from '../../people/films'
import { ageOf } from '../../people/Person'
import { inSize, takePhoto } from '../../people/takePhoto'
import type { Theme } from './words'

/** The longest side of a picture, in pixels. */
const LARGEST = 2000

type Size = readonly [width: number, height: number]

/**
 * The path of a picture about a theme. Its query tells the size, as with uploaded pictures. `seed` holds letters and
 * digits.
 */
export function pictureOf(theme: Theme, seed: string | number, [width, height]: Size): string {
  const kind = theme === 'none' || theme === 'self' ? 'night' : theme
  return `posts/${kind}-${seed}-${width}x${height}.jpg?w=${width}&h=${height}`
}

/** The path of a picture that shows the author of a post. */
export const selfieOf = (userId: number, number: number, [width, height]: Size): string =>
  `posts/${userId}-${number}-${width}x${height}.jpg?w=${width}&h=${height}`

/** The paths of a film about a person or a scene, and of the film's first picture. */
export function filmOf(subject: number | Theme, seed: number): { video: string; cover: string } {
  const path = `posts/film-${subject}-${seed}`
  return { video: `${path}.mp4`, cover: `${path}.jpg?w=${FILM.width}&h=${FILM.height}` }
}

/** Draws the pictures and films that the paths above name. */
export function postFile({ name, world }: FileCall): StoredObject | null | Promise<StoredObject | null> {
  const [, sign = ''] = /^sign-([a-z-]+)\.svg$/.exec(name) ?? []
  if (Object.hasOwn(glyphs, sign)) return svg(drawSign(sign))

  const [, film, subject = '', seed = '', width, height, type] =
    /^(film-)?(\w+)-(\w+?)(?:-(\d{1,4})x(\d{1,4}))?\.(jpg|mp4)$/.exec(name) ?? []
  const person = world.person(Number(subject))
  const look = person && {
    sex: person.sex,
    age: ageOf(person, world.now()),
    ai: person.kind === 'ai',
    outfit: (Number(seed) || 0) + 200,
  }
  const kind = photoKinds.find((one) => one === subject)
  if (!look && !kind) return null
  if (film) {
    const draw = (at: number) =>
      look ? personFrame(person.id, look, at) : sceneFrame(Number(seed), at, kind)
    return type === 'jpg' ? takePhoto(draw(0)) : filmed(name, Number(seed), draw)
  }
  if (!width || !height || type !== 'jpg') return null
  const drawing = look ? portrait(person.id, look) : photo(seed, kind)
  return takePhoto(inSize(drawing, Math.min(Number(width), LARGEST), Math.min(Number(height), LARGEST)))
}

const drawSign = (sign: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="#FFD9A8" stroke="#FF7A2F" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${glyphs[sign]}</svg>`
