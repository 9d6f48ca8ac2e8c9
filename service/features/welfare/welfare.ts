import { parseInt } from '~/core/json'
import { SignInInfo } from '~/wallet/signIn/SignInInfo'
import { TaskHomeInfo } from '~/wallet/tasks/TaskHomeInfo'
import { CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { orderedPerson } from '../../orderedPerson'
import { perWorld } from '../../world'
import { drawWelfare } from './drawWelfare'
import { rewards } from './rewards'
import { signIns } from './signIns'
import { taskHome } from './taskHome'

/** How many coins each user can double, once; 0 when they have been doubled. */
const doublings = perWorld(() => new Map<number, number>())

/** Coins for users who come every day: the sign-in, the tasks, and an offer to double coins. */
export const welfare = feature({
  endpoints: {
    'user/welfare/signin/info': ({ world, me, origin }) =>
      SignInInfo.write(signIns(world).infoOf(me, origin)),
    'user/welfare/signin/sign': ({ world, me, origin, body }) => {
      signIns(world).sign(me, parseInt(body.dayIndex))
      return SignInInfo.write(signIns(world).infoOf(me, origin))
    },
    'user/welfare/signin/remind': ({ world, me }) => {
      signIns(world).flipReminder(me)
      return null
    },

    'user/task/homeV2': (call) => TaskHomeInfo.write(taskHome(call)),

    'act/goldexpend/start': ({ world, me }) => {
      const coins = doublings(world).get(me.id)
      if (coins === undefined) throw refuse(CODE.badRequest, '暂时没有翻倍机会')
      // The entry stays with 0: a repeated request, whose first answer was lost, succeeds and adds nothing.
      doublings(world).set(me.id, 0)
      if (coins > 0) world.ledger.add(me.id, '金币翻倍', { coins })
      return null
    },
  },

  files: { 'cdn/welfare/': ({ name }) => svg(drawWelfare(name.replace(/\.svg$/, ''))) },

  start(world) {
    // What is done from now on brings its reward, also the first message.
    rewards(world)
    const timer = setInterval(() => signIns(world).remind(), 60_000)
    return () => clearInterval(timer)
  },

  orders: {
    doubling: ({ doubling, to }, world) => {
      const coins = parseInt(doubling)
      const { id } = orderedPerson(world, to)
      doublings(world).set(id, coins)
      world.im.push(id, 'GoldExpendPop', {
        title: '翻倍后到手金币',
        consumeBean: coins,
        totalBean: 2 * coins,
        picValue: 'welfare/doubling.svg',
        touchType: 'Recharge',
        touchValue: '',
      })
    },
    signPopup: ({ signPopup }, world) => {
      signIns(world).asksAtHome = signPopup === true
    },
  },
  help: (url) => `Daily coins
  curl -d '{"doubling":100,"to":"13800000002"}' ${url}control
      offers somebody to double so many coins
  curl -d '{"signPopup":true}' ${url}control
      the home page asks everybody to sign in who has not done it today`,
})
