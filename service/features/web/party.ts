import { type Call, CODE, refuse } from '../../call'
import type { Handler } from '../../feature'
import { blocks } from '../../people/pairs'
import { SeededRandom } from '../../people/random'
import { perWorld } from '../../world'
import { sharesOf } from '../share/shares'
import { pictureAddress } from './pictureAddress'

const DAY = 24 * 60 * 60_000
const LAMPS = 7
const COINS_A_LAMP = 10
const COINS_FOR_ALL = 100

/** The days on which each user has lit a lamp. */
const lamps = perWorld(() => new Map<number, number[]>())
const wishes = ['点亮了第一盏灯', '集齐了7盏灯', '点亮了今天的灯', '在灯下等一个人', '许了一个愿']

const today = ({ world }: Call) => Math.floor((world.now() + 8 * 60 * 60_000) / DAY)
/** How many lamps the user has lit. */
export const lampsOf = (call: Call): number => litBy(call).length

const litBy = ({ me, world }: Call) => lamps(world).get(me.id) ?? []

function party(call: Call) {
  const { me, world } = call
  const chance = new SeededRandom(today(call))
  const others = [...world.people.values()].filter(
    ({ id, kind }) => kind === 'human' && id !== me.id && !blocks(world).between(me.id, id),
  )
  const people = chance.sample(others, 4).map(({ id, nickname, headPic }) => ({
    userId: id,
    nickname,
    headPic: pictureAddress(call, headPic),
    text: chance.pick(wishes),
  }))
  const days = litBy(call)
  const shared = sharesOf(world, me).some((one) => one.startsWith('Activity party'))
  const { realPerson, realName } = me
  return { lamps: days.length, lit: days.includes(today(call)), realPerson, realName, shared, people }
}

/** The endpoints of an activity that lasts a week for each user: they light a lamp a day. */
export const partyEndpoints: Readonly<Record<string, Handler>> = {
  'h5/party/info': party,

  'h5/party/light'(call) {
    const days = litBy(call)
    if (days.includes(today(call))) throw refuse(CODE.badRequest, '今天的灯已经亮了')
    if (days.length >= LAMPS) throw refuse(CODE.badRequest, '7盏灯都亮了')
    lamps(call.world).set(call.me.id, [...days, today(call)])
    const coins = COINS_A_LAMP + (days.length + 1 === LAMPS ? COINS_FOR_ALL : 0)
    call.world.ledger.add(call.me.id, '小岛灯会', { coins })
    return { coins }
  },
}
