// Tests import this file first: it puts stand-ins in place of modules that the others load.

import { afterEach, beforeEach } from 'vitest'
import type { JsonMap } from '~/core/json'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { publishServerEvent } from '~/im/events/serverEvents'
import { contentOf } from '~/im/models/ChatMessage'
import { logIn, ME, pass, takePhone, world } from '~/im/testMessaging'
import { CallUser, NetCallBean } from './models/NetCallBean'
import { agoraService } from './rtc/AgoraService'

export const PEER = 8
export const CALL = 70

const party = (userId: number) => CallUser.make({ userId, nickname: `用户${userId}`, realUser: true })

/** A call between the user and the peer, as the service describes it. */
export const callOf = (caller: number, fields: Partial<NetCallBean> = {}): NetCallBean =>
  NetCallBean.make({
    callId: CALL,
    callerInfo: party(caller),
    receiverInfo: party(caller === ME ? PEER : ME),
    channelId: 'c',
    token: 't',
    callType: 'Video',
    realUser: true,
    ...fields,
  })

const steps = new Set(['accept', 'refuse', 'cancel', 'busy', 'hangUp'])
/** The steps of a call that the app has asked the service for, in order. */
export const asked: string[] = []

/** Sends an event about the call from the service. */
export const tell = (event: string, fields: JsonMap = {}) =>
  publishServerEvent(event, { callId: CALL, ...fields })

/** The records of past calls in the chat with the peer, the oldest first. */
export const records = () =>
  world.engine.store
    .history('private', String(PEER), 0, 100)
    .map((message) => contentOf(parseImMessage(message), 'PhoneRecord'))
    .filter((record) => record !== null)
    .reverse()

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
  asked.length = 0
  world.asked = (name) => steps.has(name) && asked.push(name)
  for (const name of steps) world.answers.set(name, () => null)
  world.answers.set('hangUp', () => ({
    callId: CALL,
    hangUpId: ME,
    billUserId: ME,
    duration: 61,
    totalBeans: 40,
  }))
})

// The next test's phone has an engine of its own.
afterEach(() => agoraService.release())
