import type { JsonMap } from '~/core/json'
import { SearchConfig } from '~/home/filter/SearchConfig'
import { CertGuide, HomeFeature, HomeInfo } from '~/home/info/HomeInfo'
import { HomeListState } from '~/home/lists/HomeUserCard'
import { ChatUpResult } from '~/home/strikeUp/ChatUpResult'
import { bodyText, type Call, CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { hasFilm } from '../../people/films'
import { isHiddenFrom, receiverOf } from '../../people/friendOf'
import { ageOf, type Person } from '../../people/Person'
import { blocks, greetings, hasGreeted, letters } from '../../people/pairs'
import { kilometres, type Position } from '../../people/positions'
import { SeededRandom } from '../../people/random'
import { perWorld } from '../../world'
import { acceptedMessages } from '../chat/AcceptedMessages'
import { chatMoney } from '../chat/chatMoney'
import { editionOf } from '../share/drawing'
import { signIns } from '../welfare/signIns'
import { drawEntry, homeEntries } from './entryPicture'
import { aroundFilms, filmCard } from './filmCard'
import { homeCard } from './homeCard'

/** The highest age that can be chosen; it means "and older". */
const OLDEST = 50

const ages = perWorld(() => new Map<number, { minAge: number; maxAge: number }>())
const agesOf = (call: Call) => ages(call.world).get(call.me.id) ?? { minAge: 18, maxAge: OLDEST }

const lines = [
  '你好呀，看到你的资料觉得很亲切，想认识一下',
  '嗨，今天过得怎么样？',
  '你好，刚好刷到你，聊两句吗？',
  '看了你的签名，想听听背后的故事',
  '你好，周末一般怎么过？认识一下吧',
]

/** The home lists, and what stands around them. */
export const home = feature({
  endpoints: {
    'social/friend/home/recommend': (call) => {
      const chance = byChance(call)
      const found = people(call).sort((a, b) => Number(hasFilm(b)) - Number(hasFilm(a)) || chance(a, b))
      return page(call, found, { card: filmCard, ...aroundFilms(call) })
    },

    'social/friend/home/newUserV2': (call) =>
      page(
        call,
        people(call)
          .filter((person) => call.world.isOnline(person))
          .sort(byChance(call)),
      ),

    'social/friend/home/nearbyV2': (call) => {
      const { me, world } = call
      me.position = positionIn(call.body) ?? me.position
      if (!me.position) return page(call, people(call).sort(byChance(call)))
      const sameSex = (person: Person) => Number(person.sex === me.sex)
      const near = people(call)
        .map((person) => ({ person, way: kilometres(world, me, person) ?? Number.POSITIVE_INFINITY }))
        .sort(
          (a, b) =>
            sameSex(a.person) - sameSex(b.person) ||
            (a.way === b.way ? 0 : a.way - b.way) ||
            a.person.id - b.person.id,
        )
      return page(
        call,
        near.map(({ person }) => person),
      )
    },

    'social/friend/home/info': ({ me, world, origin, common }) => {
      const shape = editionOf({ common }).code === 'nolo' ? '-tall' : ''
      return HomeInfo.write(
        HomeInfo.make({
          defaultTab: 'recommend',
          featuresList: Object.entries(homeEntries).map(([name, entry]) =>
            HomeFeature.make({
              featureType: name,
              dynamicUrl: `${origin}cdn/home/${name}${shape}.svg`,
              title: entry.title,
              subTitle: entry.subTitle,
              touchType: entry.touchType,
            }),
          ),
          certGuide: me.realPerson
            ? null
            : CertGuide.make({
                content: '完成真人认证，回复率提升3倍',
                highlightContent: '3倍',
                iconUrl: `${origin}assets/images/common/icon_real_people_home_page.png`,
                touchType: 'RealHead',
              }),
          showSignPopup: signIns(world).asksAtHome && !signIns(world).hasSigned(me),
          showMatchmaker: true,
        }),
      )
    },

    'social/friend/home/searchConfig': (call) => SearchConfig.write(agesOf(call)),

    'social/friend/home/saveSearchConfig': (call) => {
      const { minAge, maxAge } = SearchConfig.read(call.body)
      if (minAge === null || maxAge === null || minAge < 18 || maxAge > OLDEST || minAge > maxAge) {
        throw refuse(CODE.badRequest, '年龄范围不正确')
      }
      ages(call.world).set(call.me.id, { minAge, maxAge })
      return null
    },

    'social/friend/chat/chatUp': (call) => {
      const { world, me } = call
      const person = receiverOf(call, call.body.friendId)
      if (blocks(world).between(me.id, person.id)) throw refuse(CODE.badRequest, '对方暂时无法接收消息')
      if (!hasGreeted(world, me, person)) {
        if (!chatMoney(world).chargeGreeting(me, person)) throw refuse(1011, '')
        greetings(world).set(me.id, person.id, true)
        letters(world).set(me.id, person.id, false)
      }
      // An app that has lost the answer asks again: it still has to send the greeting that is paid for.
      const isDue = greetings(world).has(me.id, person.id) && !letters(world).has(me.id, person.id)
      const content = isDue ? new SeededRandom(person.id + me.id).pick(lines) : ''
      if (isDue) acceptedMessages(world).expect(me.id, person.id, 'Text', content)
      return ChatUpResult.write(
        ChatUpResult.make({
          success: true,
          message: isDue ? '' : '已搭讪',
          content,
        }),
      )
    },

    'user/acct/data/saveLocation': (call) => {
      const { me, body } = call
      me.position = positionIn(body) ?? me.position
      me.province ||= bodyText(call, 'province').replace(/[省市]$/, '')
      me.city ||= bodyText(call, 'city').replace(/市$/, '')
      return null
    },
    'user/acct/data/saveIPLocation': () => null,
  },
  files: { 'cdn/home/': ({ name }) => svg(drawEntry(name)) },
  help: () => `Greetings
  Men pay for greeting women. Code 1010, for VIPs only: order it for social/friend/chat/chatUp, see below`,
})

/**
 * All people of the ages that the user has chosen, without the user and whoever has blocked them. Companions have no age
 * and are always among them.
 */
function people(call: Call): Person[] {
  const { minAge, maxAge } = agesOf(call)
  return [...call.world.people.values()].filter((person) => {
    if (person.id === call.me.id || !person.regComplete || person.kind === 'official') return false
    if (isHiddenFrom(call.me, person) || blocks(call.world).has(person.id, call.me.id)) return false
    const age = ageOf(person, call.world.now())
    return person.kind === 'ai' || (age >= minAge && (age <= maxAge || maxAge === OLDEST))
  })
}

/**
 * Gives the order in which the user sees people, the same at each load. First come users who have the app open, then
 * the other sex, otherwise chance decides.
 */
function byChance({ me, world }: Call): (a: Person, b: Person) => number {
  const place = new Map<Person, number>()
  const placeOf = (person: Person) => {
    let at = place.get(person)
    if (at === undefined) {
      at = new SeededRandom(person.id * 31 + me.id).next()
      if (person.phone !== null && world.isOnline(person)) at -= 10
      else if (person.sex === me.sex) at += 1
      if (person.kind === 'ai') at += 0.4
      place.set(person, at)
    }
    return at
  }
  return (a, b) => placeOf(a) - placeOf(b)
}

interface Extras extends Partial<HomeListState> {
  card?: typeof homeCard
}

function page(call: Call, list: readonly Person[], { card = homeCard, ...extras }: Extras = {}): JsonMap {
  const { world, me } = call
  // The user has to find whom they have blocked, to take the block back, but meets everybody else before.
  const isBlocked = ({ id }: Person) => blocks(world).has(me.id, id)
  const sorted = list.toSorted((a, b) => Number(isBlocked(a)) - Number(isBlocked(b)))
  const { items, offset, hasMore } = pageOf(call, sorted)
  return HomeListState.write(
    HomeListState.make({
      list: items.map((person) => card(world, person, me)),
      hasMore,
      offset: offset + items.length,
      vertical: true,
      ...extras,
    }),
  )
}

function positionIn({ hasPosition, lat, lng }: JsonMap): Position | null {
  if (hasPosition === 'False') return null
  const [latitude, longitude] = [Number(lat), Number(lng)]
  return latitude && longitude ? { latitude, longitude } : null
}
