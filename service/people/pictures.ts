import { mascot } from '../../art/mascot.mjs'
import { photo } from '../../art/people/photo'
import { portrait } from '../../art/people/portrait'
import type { FileCall } from '../files'
import type { StoredObject } from '../ObjectStore'
import { filmFile } from './films'
import { hum, VOICE_SECONDS } from './hum'
import { ageOf, type Person } from './Person'
import { takePhoto } from './takePhoto'

/** Makes a person's files when they are asked for: `ID/head.jpg`, `ID/photo-3.jpg`, `ID/voice.wav` and films. */
export function personFile({ name, world }: FileCall): StoredObject | null | Promise<StoredObject | null> {
  const [, id, file = ''] = /^(\d+)\/([\w.-]+)$/.exec(name) ?? []
  const person = world.person(Number(id))
  if (!person) return null
  if (file === 'voice.wav') return { type: 'audio/wav', bytes: hum(person.id, VOICE_SECONDS) }
  if (person.kind === 'official') return takePhoto(officialPortrait)
  const age = ageOf(person, world.now())
  if (file === 'head.jpg') return takePhoto(drawPortrait(person, age), 1.5)
  const film = filmFile(person, age, file)
  if (film) return film
  const [, number] = /^photo-(\d+)\.jpg$/.exec(file) ?? []
  return number === undefined ? null : takePhoto(drawPhoto(person, age, Number(number)), 2)
}

const officialPortrait = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-25 -25 150 150" width="300" height="300"><rect x="-25" y="-25" width="150" height="150" fill="#FFE9EE"/>${mascot('wink')}</svg>`

const drawPortrait = (person: Person, age: number): string =>
  portrait(person.id, { sex: person.sex, age, ai: person.kind === 'ai' })

/** Draws a photo of a person's: by turns the person in another place, and what the person saw. */
const drawPhoto = (person: Person, age: number, number: number): string =>
  number % 2 === 0
    ? portrait(person.id, { sex: person.sex, age, ai: person.kind === 'ai', outfit: number + 1 })
    : photo(person.id * 7 + number)

/** The pictures that the app's configuration names: examples of a good portrait, and views. */
export const drawScene = (key: string): string =>
  /head|real|example_pic/i.test(key) ? portrait(key, { sex: 'Female' }) : photo(key)
