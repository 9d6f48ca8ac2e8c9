import { chatUser } from '~/testing/people'
// Imported first: puts stand-ins in place of modules that the others load.
import '../testChat'

import { describe, expect, test } from 'vitest'
import { sleep } from '~/core/signals'
import { contentOf } from '~/im/models/ChatMessage'
import { ChatUser } from '~/im/models/ChatUser'
import { IntimateBean } from '~/im/models/IntimateBean'
import type { MessageDetailModel } from '../models/MessageDetailModel'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import { chatDetail } from '../state/chatDetail'
import { describeChat, logIn, ME, openChat, settle, world } from '../testChat'
import { notices } from './notices'

const notes = (chat: ChatDetailNotifier) =>
  chat.state.messages.flatMap((message) => contentOf(message, 'SystemMessage')?.textTouch ?? [])
const intimate = IntimateBean.make({ intimateLevel: 3 })
const friendUser = chatUser(8)
const verified = chatUser(8, { headRealPeople: true })

async function hear(extra = ''): Promise<void> {
  world.engine.receive({ targetId: '8', content: '你好', extra })
  await settle(2000)
}

describe('a talk begins with a word about the other side', () => {
  const cases: [string, Partial<MessageDetailModel>, string[]][] = [
    ['who is not verified', { intimate, friendUser }, ['InviteRealHead']],
    ['who is verified', { intimate, friendUser: verified }, ['RealHead']],
    ['unless they are close', { intimate: { ...intimate, intimateLevel: 4 }, friendUser }, []],
    ['unless nothing is known of that', { intimate: null, friendUser }, []],
  ]
  test.each(cases)('%s', async (_, detail, expected) => {
    await hear()
    world.answers.set('basic', describeChat(detail))
    expect(notes(await openChat())).toEqual(expected)
    await logIn()
    expect(notes(await openChat()), 'once a day').toEqual(expected)
  })

  test('not before anybody has said something', async () => {
    world.answers.set('basic', describeChat({ intimate, friendUser }))
    expect(notes(await openChat())).toEqual([])
  })
})

test.each([
  ['Female', {}, ['RealHead']],
  ['Female', { headRealPeople: true }, ['EditMineHomePage']],
  ['Female', { headRealPeople: true, completeBaseInfo: true }, []],
  ['Male', {}, []],
])('a %s user with %j is reminded of %j', async (sex, user, expected) => {
  await logIn(ME, sex)
  world.answers.set('basic', describeChat({ user: ChatUser.make({ userId: ME, ...user }) }))
  expect(notes(await openChat())).toEqual(expected)
})

test('the first income is explained once', async () => {
  await logIn(ME, 'Female')
  const chat = await openChat()
  const paid = JSON.stringify({ userId: 8, targetUserObj: { presentCash: '0.10' } })
  await hear()
  expect(world.effects).toEqual([])
  await hear(paid)
  await hear(paid)
  expect(world.effects).toEqual([{ kind: 'showRedAttention' }])
  expect(chat.state.messages.at(-1)?.business.presentCash).toBe('0.10')
})

test('the first income is explained the next time to whoever leaves the chat before a slow service has answered', async () => {
  await logIn(ME, 'Female')
  await hear(JSON.stringify({ userId: 8, targetUserObj: { presentCash: '0.10' } }))
  world.answers.set('basic', () => sleep(1000).then(describeChat()))
  const leave = chatDetail('8').subscribe(() => {})
  await settle()
  leave()
  await settle(3000)
  await openChat()
  await settle(1000)
  expect(world.effects).toEqual([{ kind: 'showRedAttention' }])
})

test('links of a notice keep the form that other versions of the app read', () => {
  const { textTpl, textParams, textStyles } = notices.freeQuotaUsedUp(2, '8')
  expect(textTpl).toContain('查看${touchText0}。立即${touchText1}继续聊天或${touchText2}领金币。')
  expect(textParams).toEqual({
    '${touchText0}': '付费关系',
    '${touchText1}': '充值',
    '${touchText2}': '做任务',
  })
  expect(textStyles).toBe(
    '[{"styleType":"basic","color":"#5FAFF8","underLineColor":"#5FAFF8","el":"${touchText0}","touchType":"ChargeRelation","touchValue":"8"},' +
      '{"styleType":"basic","color":"#5FAFF8","el":"${touchText1}","touchType":"Recharge"},' +
      '{"styleType":"basic","color":"#5FAFF8","el":"${touchText2}","touchType":"TaskCenter"}]',
  )
})
