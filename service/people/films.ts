import { FILM, personFrame, sceneFrame } from '../../art/people/film'
import type { StoredObject } from '../ObjectStore'
import { makeFilm } from './makeFilm'
import type { Person } from './Person'
import { SeededRandom } from './random'
import { takePhoto } from './takePhoto'

/** Whether the person has a film on their home page: half of the people have. */
export const hasFilm = ({ id, kind, hasPast }: Person): boolean =>
  hasPast && kind !== 'official' && new SeededRandom(id).chance(0.5)

/**
 * The paths of a person's film and of its first picture. Film 0 shows the person, the others show what the person saw.
 */
export function filmOf({ id }: Person, number = 0): { video: string; cover: string } {
  const path = `people/${id}/film-${number}`
  return { video: `${path}.mp4`, cover: `${path}.jpg` }
}

/** The films that have been made. Making a film takes a second or two, and players ask for it piece by piece. */
const films = new Map<string, Promise<StoredObject>>()

/** The file that `filmOf` names; null for another name. */
export function filmFile(
  person: Person,
  age: number,
  file: string,
): StoredObject | null | Promise<StoredObject> {
  const [, number, kind] = /^film-(\d+)\.(mp4|jpg)$/.exec(file) ?? []
  if (number === undefined) return null
  const draw = (at: number) =>
    number === '0'
      ? personFrame(person.id, { sex: person.sex, age, ai: person.kind === 'ai' }, at)
      : sceneFrame(person.id * 7 + Number(number), at)
  return kind === 'jpg'
    ? takePhoto(draw(0))
    : filmed(`${person.id} ${number}`, person.id + Number(number), draw)
}

/** Makes a film of the drawings that `draw` gives for moments from 0 to 1, and keeps it under `name`. */
export function filmed(
  name: string,
  seed: number,
  draw: (at: number) => string,
  size = FILM,
): Promise<StoredObject> {
  const film =
    films.get(name) ??
    makeFilm(seed, draw, size).then((bytes) => ({ type: 'video/mp4', bytes: Buffer.from(bytes) }))
  films.set(name, film)
  film.catch(() => films.delete(name))
  return film
}
