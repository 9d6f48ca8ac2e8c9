import { expect, test } from 'vitest'
import { relations } from '../../people/relations'
import { World } from '../../world'
import { chatMoney } from '../chat/chatMoney'
import { pricesFor } from './callPrices'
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
