import { photo } from '../../art/people/photo'
import { portrait } from '../../art/people/portrait'
import type { Person } from './Person'

/** A portrait as SVG text. */
export const drawPortrait = (person: Person, age: number): string =>
  portrait(person.id, { sex: person.sex, age, ai: person.kind === 'ai' })

/** One of the pictures of someone's days: by turns themselves in another place, and what they saw. */
export const drawPhoto = (person: Person, age: number, number: number): string =>
  number % 2 === 0
    ? portrait(person.id, { sex: person.sex, age, ai: person.kind === 'ai', outfit: number + 1 })
    : photo(person.id * 7 + number)

/** The pictures that the app's configuration names: examples of a good portrait, and views. */
export const drawScene = (key: string): string =>
  /head|real|example_pic/i.test(key) ? portrait(key, { sex: 'Female' }) : photo(key)
