import { HomeUserCard } from '~/home/lists/HomeUserCard'
import { ageOf, type Person } from '../../people/Person'
import { hasGreeted } from '../../people/pairs'
import { cityText, distanceText, kilometres } from '../../people/positions'
import { presenceOf } from '../../people/presence'
import type { World } from '../../world'

/** A person's card in the lists of the home page. */
export function homeCard(world: World, person: Person, me: Person): HomeUserCard {
  const isCompanion = person.kind === 'ai'
  return HomeUserCard.make({
    userId: person.id,
    nickname: person.nickname,
    headPic: person.headPic,
    sex: person.sex,
    age: isCompanion ? 0 : ageOf(person, world.now()),
    area: isCompanion ? null : areaText(world, me, person),
    ...presenceOf(world, person),
    nickColor: person.vip ? '#E8590C' : null,
    userType: isCompanion ? 'AIRobot' : 'User',
    vip: person.vip,
    headRealPeople: person.realPerson,
    ai: isCompanion,
    mySign: person.signature || null,
    marriageStatusText: isCompanion ? null : person.marriage || null,
    incomeText: person.income || null,
    professionName: person.profession || null,
    tagList: person.tags,
    // A list shows the photos of people who have more than the usual few.
    thumbnails: person.photos.length > 4 ? person.photos : null,
    videoPic: isCompanion ? null : (person.photos[1] ?? null),
    follow: false,
    greeted: hasGreeted(world, me, person),
    freeTime: false,
  })
}

/** Where a person is: the distance up to 100 km, beyond that the city. */
function areaText(world: World, me: Person, person: Person): string | null {
  const way = kilometres(world, me, person)
  return way !== null && way <= 100 ? distanceText(world, me, person) : cityText(me, person) || null
}
