import type { Json } from '~/core/json'
import { HttpError } from './http'
import type { Person } from './people/Person'
import type { World } from './world'

/** Finds the person whom a tester names by phone number, id or nickname. */
export function orderedPerson(world: World, name: Json | undefined): Person {
  for (const person of world.people.values()) {
    if ([String(person.id), person.phone, person.nickname].includes(String(name))) return person
  }
  throw new HttpError(400, `Nobody is called ${name}`)
}
