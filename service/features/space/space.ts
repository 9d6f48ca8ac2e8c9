import { dayInChina } from '~/core/calendar'
import { parseInt } from '~/core/json'
import { SingleCpTask } from '~/social/cp/CpGuideInfo'
import {
  AnniversaryBean,
  ClockInfoBean,
  CpInfoBean,
  CpMomentsResponse,
  CpTaskBean,
  SingleCpTaskAward,
} from '~/social/space/spaceModels'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { chatUserOf } from '../../people/chatUser'
import { closeLook } from '../../people/closeLook'
import { friendOf } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import { intimacyOf } from '../intimacy/closeness'
import { areCp, cpTasks } from '../intimacy/cpTasks'
import { anniversariesOf } from './anniversaries'
import { clocks } from './clocks'
import { momentsOf, openingOf } from './moments'

const DAY = 24 * 3_600_000
const PAGE = 15

const awards = [
  [500, '亲密度达到500[爱心]，点亮好友专属标识'],
  [1500, '亲密度达到1500[爱心]，解锁双人头像框'],
  [5000, '亲密度达到5000[爱心]，获得官方祝福卡'],
] as const

/** The place that two close friends share. */
export const space = feature({
  endpoints: {
    'social/friend/cp/info': (call) => {
      const { world, me, origin } = call
      const friend = closeFriendOf(call)
      const { intimateNum, nextIntimateNum, intimateLevel } = intimacyOf(world, me, friend)
      const user = (person: Person) => ({
        ...chatUserOf(world, person, me),
        ...closeLook(intimateLevel),
        intimateLevel,
      })
      return CpInfoBean.write(
        CpInfoBean.make({
          friendInfo: user(friend),
          myInfo: user(me),
          intimateNum,
          nextIntimateNum,
          meetDays: daysSince(openingOf(world, me, friend), world.now()),
          status: 'Open',
          ruleUrl: `${origin}web/help/intimacy.html`,
        }),
      )
    },

    'social/friend/cp/task': (call) => {
      const { world, me } = call
      const friend = closeFriendOf(call)
      const { value } = relations(world).between(me.id, friend.id)
      const { clockList } = clocks(world).month(me, friend, '')
      const today = clockList.find(({ day }) => day === dayInChina(world.now()).getDate())
      const clocked = [today?.femaleClocked, today?.maleClocked].filter((one) => one === 'True').length
      return CpTaskBean.write(
        CpTaskBean.make({
          awardList: awards.map(([needSweetValue, awardContent]) =>
            SingleCpTaskAward.make({ needSweetValue, awardContent, sweetValue: value }),
          ),
          taskList: [
            cpTasks(world).today(me, friend),
            SingleCpTask.make({
              taskCode: 'Clock',
              taskName: '双方打卡',
              taskDesc: '今天两个人都给对方发过消息',
              nowCount: clocked,
              totalCount: 2,
              awardSweetValue: 100,
              taskStatus: clocked === 2 ? 'Finish' : 'Wait',
            }),
            SingleCpTask.make({
              taskCode: 'NewYear',
              taskName: '跨年祝福',
              taskDesc: '在零点互道新年快乐',
              awardSweetValue: 66,
              taskStatus: 'Expired',
            }),
          ],
        }),
      )
    },

    'social/friend/cp/anniversary': (call) =>
      AnniversaryBean.write({
        dayList: anniversariesOf([call.me, closeFriendOf(call)], dayInChina(call.world.now()).getTime()),
      }),

    'social/friend/cp/clockInfo': (call) =>
      ClockInfoBean.write(clocks(call.world).month(call.me, closeFriendOf(call), bodyText(call, 'month'))),

    'social/friend/cp/moments': (call) => {
      const all = momentsOf(call.world, call.me, closeFriendOf(call))
      const lastId = parseInt(call.body.lastId)
      const left = lastId ? all.filter(({ momentId }) => momentId < lastId) : all
      return CpMomentsResponse.write({ list: left.slice(0, PAGE), hasMore: left.length > PAGE })
    },
  },
  start: (world) =>
    world.on('messageSent', ({ from, to }) => {
      const [me, friend] = [world.person(from), world.person(to)]
      if (me && friend && areCp(relations(world).between(from, to).level)) clocks(world).clockIn(me, friend)
    }),
  help: () => `The place that two close friends share
  a message to the other counts as clocking in; when both have, the two come closer. 林小满 and 陈屿 have such a place.`,
})

function closeFriendOf(call: Call): Person {
  const friend = friendOf(call, call.body.friendId)
  if (!areCp(relations(call.world).between(call.me.id, friend.id).level))
    throw refuse(CODE.forbidden, '亲密等级不足，暂未开通好友空间')
  return friend
}

/** How many days two people have had their space, with the one on which it was opened. */
const daysSince = (opening: number, now: number): number =>
  1 + Math.round((dayInChina(now).getTime() - dayInChina(opening).getTime()) / DAY)
