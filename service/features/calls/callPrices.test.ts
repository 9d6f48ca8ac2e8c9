import { expect, test } from 'vitest'
import type { Call } from '../../call'
import { relations } from '../../people/relations'
import { World } from '../../world'
import { chatMoney } from '../chat/chatMoney'
import { filmCard } from '../home/filmCard'
import { homePage } from '../profile/homePage'
import { mayCallForFree, pricesFor } from './callPrices'
import { ongoingCalls } from './OngoingCalls'

test.each([
  {
    vip: false,
    value: 80,
    voice: 100,
    video: 200,
    why: 'people who hardly know each other pay the full price',
  },
  { vip: false, value: 90, voice: 90, video: 200, why: 'from level 3 on voice costs less' },
  { vip: false, value: 250, voice: 90, video: 180, why: 'from level 5 on video too' },
  { vip: true, value: 0, voice: 100, video: 160, why: 'members pay less for video' },
  { vip: true, value: 250, voice: 90, video: 160, why: 'of two discounts the larger counts' },
])('$why, and read it before the call', ({ vip, value, voice, video }) => {
  const world = new World()
  const [her, him] = ['13800000001', '13800000002'].map((phone) => world.personByPhone(phone))
  if (!her || !him) return expect.unreachable()
  Object.assign(her, { voicePrice: 100, videoPrice: 200 })
  him.vip = vip
  relations(world).set(her.id, him.id, value)
  world.ledger.add(him.id, '充值', { coins: 1000 })

  const sheet = pricesFor(world, him, her, 'All').priceList.filter(({ action }) => action === 'Call')
  expect(sheet.map(({ desc }) => desc)).toEqual([`${video}金币/分钟`, `${voice}金币/分钟`])
  for (const [one, other] of [
    [him, her],
    [her, him],
  ] as const) {
    const { content } = chatMoney(world).termsOf(one, other)
    expect(content).toContain(`语音通话：${voice}金币/分钟`)
    expect(content).toContain(`视频通话：${video}金币/分钟`)
    for (const isVideo of [false, true]) {
      const call = ongoingCalls(world).ring(one, other, isVideo)
      expect(call).toMatchObject({ payer: him, price: isVideo ? video : voice })
      ongoingCalls(world).end(call, 'cancelled', one)
    }
  }
})

test('a free minute is offered until it is used, on cards and pages too', () => {
  const world = new World()
  const me = world.personByPhone('13800000002') ?? expect.fail()
  const people = [...world.people.values()]
  const her = people.find((person) => mayCallForFree(world, me, person)) ?? expect.fail()
  her.takesVideoCalls = true
  const offers = () => [
    pricesFor(world, me, her, 'Video').priceList.some(({ freeTime }) => freeTime),
    filmCard(world, her, me).freeTime,
    homePage({ world, me } as Call, her).freeTime,
  ]
  expect(offers()).toEqual([true, true, true])
  const call = ongoingCalls(world).ring(me, her, true, true)
  ongoingCalls(world).accept(call)
  ongoingCalls(world).end(call, 'finished', me)
  expect(offers()).toEqual([false, false, false])
})
