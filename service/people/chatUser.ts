import { ChatUser } from '~/im/models/ChatUser'
import { headFrameOf } from '../features/vip/portraitFrame'
import type { World } from '../world'
import { ageOf, type Person, userTypeOf } from './Person'
import { cityText, distanceText } from './positions'
import { presenceOf } from './presence'
import { relations } from './relations'

/** A person as the chat shows them to the user. */
export function chatUserOf(world: World, person: Person, me: Person): ChatUser {
  return ChatUser.make({
    userId: person.id,
    imUserId: String(person.id),
    nickname: person.nickname,
    headPic: person.headPic,
    headFrame: headFrameOf(person),
    age: person.kind !== 'human' ? 0 : ageOf(person, world.now()),
    sex: person.sex,
    city: cityText(me, person),
    area: cityText(me, person),
    distance: distanceText(world, me, person),
    intimateLevel: relations(world).between(me.id, person.id).level,
    online: world.isOnline(person),
    ...presenceOf(world, person),
    vip: person.vip,
    headRealPeople: person.realPerson,
    completeBaseInfo: person.regComplete,
    marriageStatus: person.marriage,
    professionName: person.profession,
    userType: userTypeOf(person),
  })
}
