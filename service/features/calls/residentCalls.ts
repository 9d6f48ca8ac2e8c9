import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import { perWorld, type World } from '../../world'
import { meetResident } from './callChannel'
import { type OngoingCall, ongoingCalls } from './OngoingCalls'

/** A woman and a man for each thing that can happen to a caller; of all others those take the call who are online and answer chats. */
const habits = {
  refuses: ['半糖去冰', '阿树'],
  isBusy: ['甜豆浆', '云上的日子'],
  neverAnswers: ['安安静静', '海盐味的风'],
  hangsUpSoon: ['小熊软糖', '面包与远方'],
  ringsBack: ['桃子味的云', '吉他与猫'],
}
const has = ({ nickname }: Person, habit: keyof typeof habits) => habits[habit].includes(nickname)

const ANSWER_MS = 2000
const SOON_MS = 15_000
const RING_BACK_MS = 3000

const randoms = perWorld(() => new SeededRandom(23))

/** What people who live in the service do when a user calls them. */
export function answerCall(world: World, call: OngoingCall): void {
  const resident = call.receiver
  const isThere = resident.phone === null && resident.chatty && world.isOnline(resident)
  if (!isThere || has(resident, 'neverAnswers')) return
  const end = (result: 'refused' | 'busy' | 'finished') => ongoingCalls(world).end(call, result, resident)
  const answer = () => {
    if (call.result) return
    if (has(resident, 'refuses')) return end('refused')
    if (has(resident, 'isBusy')) return end('busy')
    try {
      ongoingCalls(world).accept(call)
    } catch {
      // The caller has spent the coins while the call rang.
      return end('busy')
    }
    meetResident(call)
    const stays = has(resident, 'hangsUpSoon') ? SOON_MS : randoms(world).between(120, 600) * 1000
    setTimeout(() => end('finished'), stays).unref()
  }
  setTimeout(answer, ANSWER_MS).unref()
}

/** Lets some people call a user who writes to them. Gives a function that ends this. */
export function ringBack(world: World): () => void {
  return world.on('messageSent', ({ from, to }) => {
    const [user, resident] = [world.person(from), world.person(to)]
    if (user && resident && has(resident, 'ringsBack')) {
      setTimeout(() => ring(world, resident, user, true), RING_BACK_MS).unref()
    }
  })
}

/** Lets somebody who lives in the service call a user; nothing happens when one of the two is in a call already. */
export function ring(world: World, resident: Person, user: Person, isVideo: boolean): void {
  if (!world.im.isConnected(user.id)) return
  try {
    ongoingCalls(world).ring(resident, user, isVideo)
  } catch {
    // The service has refused the call, as it would refuse a user's.
  }
}

export const residentsHelp = `The people who live here and answer messages take a call after two seconds, if they are online, and can be
  seen and heard. Others:
  ${habits.refuses.join(' and ')} refuse, ${habits.isBusy.join(' and ')} are busy, ${habits.neverAnswers.join(' and ')} never answer,
  ${habits.hangsUpSoon.join(' and ')} hang up after 15 seconds, ${habits.ringsBack.join(' and ')} ring whoever writes to them.`
