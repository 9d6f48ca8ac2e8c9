import { HomeUserCard } from '~/home/lists/HomeUserCard'
import { ageOf, type Person } from '../../people/Person'
import { kilometres, type Position, positionOf } from '../../people/positions'
import type { World } from '../../world'

const MINUTE = 60_000

/** A person as the lists of the home page show them. */
export function homeCard(
  world: World,
  person: Person,
  { from, greeted }: { from: Position | null; greeted: boolean },
): HomeUserCard {
  const isCompanion = person.kind === 'ai'
  const online = world.isOnline(person)
  return HomeUserCard.make({
    userId: person.id,
    nickname: person.nickname,
    headPic: person.headPic,
    sex: person.sex,
    age: isCompanion ? 0 : ageOf(person, world.now()),
    area: isCompanion ? null : areaText(person, from),
    onlineStatus: online ? 'Online' : 'Offline',
    onlineStatusText: online ? '在线' : lastSeenText(world.now() - person.lastSeen),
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
    // Everybody shows photos in the list only if they have more than the usual few.
    thumbnails: person.photos.length > 4 ? person.photos : null,
    videoPic: isCompanion ? null : (person.photos[1] ?? null),
    follow: false,
    greeted,
    freeTime: false,
  })
}

/** How far away, for those who could meet today; the city for all others. */
function areaText(person: Person, from: Position | null): string | null {
  const at = from && positionOf(person)
  const distance = at ? kilometres(from, at) : Number.POSITIVE_INFINITY
  if (distance > 100) return person.city || null
  return distance < 1 ? `${Math.max(1, Math.round(distance * 10)) * 100}m` : `${distance.toFixed(1)}km`
}

function lastSeenText(ms: number): string {
  if (ms < 60 * MINUTE) return `${Math.max(1, Math.round(ms / MINUTE))}分钟前`
  const hours = Math.round(ms / (60 * MINUTE))
  return hours < 24 ? `${hours}小时前` : `${Math.round(hours / 24)}天前`
}
