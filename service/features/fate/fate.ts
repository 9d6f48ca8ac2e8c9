import {
  FateHistoryItem,
  FateHistoryPage,
  MarriageCalculateResult,
  MarriageChooseInfo,
  MarriageHomeInfo,
  MatchmakerInfo,
} from '~/social/fate/fateApi'
import { bodyText, type Call, CODE, pageOf, refuse } from '../../call'
import { timeText } from '../../dates'
import { feature } from '../../feature'
import { chatUserOf } from '../../people/chatUser'
import { ageOf, type Person } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { questions } from './wishes'

/** What each user has wished for, and the people who were found for them. */
const fates = perWorld(() => ({
  wishes: new Map<number, Readonly<Record<string, string>>>(),
  matches: new Map<number, readonly FateHistoryItem[]>(),
}))

/** The nickname of the matchmaker, a woman who lives in the service. */
const MATCHMAKER = '月亮邮差'

const praises = ['声音好听', '有耐心', '懂生活', '笑容治愈', '会照顾人', '说话有趣', '重感情']
const loveTexts = ['遇见你，刚刚好', '心动是从今天开始', '有些人一见如故', '慢慢来，比较快']

/** The matchmaker, and the calculation of how well two people fit. */
export const fate = feature({
  endpoints: {
    'social/friend/home/matchmaker': ({ me, world }) => {
      const matchmaker = [...world.people.values()].find(({ nickname }) => nickname === MATCHMAKER)
      return MatchmakerInfo.write({
        matchmakerUserId: matchmaker?.id ?? 0,
        matchmakerHeadPic: matchmaker?.headPic ?? '',
        vip: me.vip,
      })
    },

    'social/friend/marriage/home': ({ me, world }) =>
      MarriageHomeInfo.write({
        completeChoose: fates(world).wishes.has(me.id),
        joinNum: '128,604',
        probability: '93%',
      }),

    'social/friend/marriage/choose': ({ me, world }) => {
      const wishes = fates(world).wishes.get(me.id)
      const types = questions.map(({ parameter, desc, answers }) => ({
        desc,
        parameter,
        defaultCode: wishes?.[parameter] ?? '',
        detailList: answers.map((detailDesc, index) => ({ detailCode: String(index + 1), detailDesc })),
      }))
      return MarriageChooseInfo.write({ types })
    },

    'social/friend/marriage/portray': (call) => {
      const { me, world } = call
      const { wishes } = fates(world)
      const given = questions.flatMap(({ parameter }) => {
        const code = bodyText(call, parameter)
        return code ? [[parameter, code] as const] : []
      })
      const isFirst = bodyText(call, 'chooseType') === 'Init'
      if (given.length === 0 || (isFirst && given.length < questions.length))
        throw refuse(CODE.badRequest, '还有信息未填写')
      wishes.set(me.id, { ...wishes.get(me.id), ...Object.fromEntries(given) })
      return null
    },

    'social/friend/marriage/calculate': (call) => {
      const { me, world } = call
      const { matches, wishes } = fates(world)
      if (!wishes.has(me.id)) throw refuse(CODE.badRequest, '请先完成心动选择')
      const before = matches.get(me.id) ?? []
      const friend = whoFits(call, before)
      const user = chatUserOf(world, me, me)
      if (!friend) return MarriageCalculateResult.write(MarriageCalculateResult.make({ user }))
      const random = new SeededRandom(me.id + friend.id)
      const marriageIndex = marriageIndexOf(me, friend)
      const createTime = timeText(world.now()).slice(0, 16)
      const match = { createTime, headPic: friend.headPic, marriageIndex, userId: friend.id }
      matches.set(me.id, [FateHistoryItem.make(match), ...before])
      const tags = (words: readonly string[]) => words.map((resultDesc) => ({ resultDesc }))
      return MarriageCalculateResult.write({
        user,
        friendUser: chatUserOf(world, friend, me),
        marriageIndex,
        loveText: random.pick(loveTexts),
        taEvaluateList: tags(random.sample(praises, 3)),
        commonList: tags(inCommon(me, friend)),
      })
    },

    'social/friend/marriage/log': (call) => {
      const { items, hasMore } = pageOf(call, fates(call.world).matches.get(call.me.id) ?? [])
      return FateHistoryPage.write({ list: items, hasMore })
    },
  },
  help: () => `Fate
  the calculation finds another person each time, and nobody after twelve; the matchmaker is ${MATCHMAKER}, for members.`,
})

/** How well two people fit; the same for each of them, wherever it is shown. */
export const marriageIndexOf = (one: Person, other: Person): string =>
  `${80 + (((one.id + other.id) * 7) % 20)}%`

/** Whether this friend was found for the user, who may then see the result at no cost. */
export const wasMatched = (world: World, me: Person, friend: Person): boolean =>
  (fates(world).matches.get(me.id) ?? []).some(({ userId }) => userId === friend.id)

/** Addresses of the pictures that tell people that a calculation has found them. */
export const resultPictures = perWorld(() => new Set<string>())

const MOST_MATCHES = 12

/** Finds the best match that the user hasn't had yet; null when the user has had enough. */
function whoFits({ me, world }: Call, before: readonly FateHistoryItem[]): Person | null {
  if (before.length >= MOST_MATCHES) return null
  const known = new Set(before.map(({ userId }) => userId))
  const others = world
    .residents()
    .filter(({ id, sex }) => sex !== me.sex && !known.has(id) && !blocks(world).has(me.id, id))
  const age = ageOf(me, world.now())
  const distanceOf = (other: Person) =>
    Math.abs(ageOf(other, world.now()) - age) + (other.city === me.city ? 0 : 5)
  return others.sort((a, b) => distanceOf(a) - distanceOf(b))[0] ?? null
}

function inCommon(me: Person, friend: Person): string[] {
  const shared = me.tags.filter((tag) => friend.tags.includes(tag))
  const words = [me.city === friend.city && '住在同一座城市', ...shared, '都相信慢慢来', '作息很像']
  return words.filter((word) => word !== false).slice(0, 3)
}
