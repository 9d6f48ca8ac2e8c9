import { DELETED_PHONE } from '../../accounts'
import type { Person } from '../../people/Person'
import { blankPerson } from '../../people/people'
import type { World } from '../../world'
import { deletions } from './deletions'

/** The user with this phone number; a new user when nobody has it. */
export function phoneOwner(world: World, phone: string): Person {
  const known = world.personByPhone(phone)
  if (known) return known
  const person = newUser(world, phone)
  if (phone === DELETED_PHONE) deletions(world).begin(person.id)
  return person
}

/** Makes a user. `phone` is empty when only another app knows who the user is. */
export const newUser = (world: World, phone: string): Person =>
  world.addPerson((id) => blankPerson(id, phone, world.now()))
