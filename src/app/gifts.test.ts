import { expect, test, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { allGifts } from '../../service/features/gifts/catalogue'
import { giftTrade } from '../../service/features/gifts/GiftTrade'
import { enterApp, startTheApp, startWithService, type TestApp } from './testApp'

// In these tests the app ends at different moments, and a gift is still paid for once and arrives once.

const HIM = '13800000002'
const [SEND, LIST] = ['social/friend/chat/sendGift', 'social/friend/chat/giftsInfo']
const { service, app: first } = await startWithService()
let app = first
await enterApp(app, HIM)

const heard: unknown[] = []
const me = service.world.personByPhone(HIM) ?? expect.fail()
service.world.on('messageSent', ({ from, content }) => from === me.id && heard.push(content))
/** What he has spent, below zero: rewards may come meanwhile. */
const coins = () =>
  service.world.ledger.linesOf(me.id).reduce((sum, line) => sum + Math.min(0, line.coins), 0)

async function openGifts(her: string) {
  const { giftPanelNotifierFor } = await import('~/gift/panel/GiftPanelNotifier')
  const panel = giftPanelNotifierFor(her)
  await panel.loadGifts()
  const rose = panel.state.gifts.find(({ giftName }) => giftName === '玫瑰') ?? expect.fail()
  return { panel, rose }
}

async function openChat(her: string) {
  const { chatDetail } = await import('~/chat/state/chatDetail')
  const chat = chatDetail(her)
  chat.subscribe(() => {})
  const gifts = () =>
    chat.state.messages.filter(({ type, sdkMessage }) => type === 'Gift' && sdkMessage.direction === 'send')
  return { chat, gifts, states: () => gifts().map(({ sdkMessage }) => sdkMessage.sentStatus) }
}

/** Ends the app and starts it again on the same phone. */
async function reload(app: TestApp): Promise<TestApp> {
  const next = await startTheApp(service, app.phone)
  await soon(() => expect(next.imStatus.state).toBe('connected'))
  return next
}

/** Sends a gift and ends the app before it knows whether the gift was paid for. */
async function endWhilePaying(her: string, isPaid: boolean) {
  const { panel, rose } = await openGifts(her)
  const before = coins()
  heard.length = 0
  const [slow, lost] = [{ code: 503, delay: 60_000 }, { broken: 'lost' } as const]
  service.faults.next(SEND, isPaid ? lost : slow)
  // After a lost answer the app first looks whether the line works again.
  if (isPaid) service.faults.next(LIST, slow)
  const asked = vi.spyOn(service.faults, 'take')
  void panel.sendGift(rose, 1).catch(() => {})
  await soon(() => expect(asked).toHaveBeenCalledWith(isPaid ? LIST : SEND))
  expect(coins()).toBe(isPaid ? before - 10 : before)
  app = await reload(app)
  return before
}

test.each([
  ['before the coins are taken', '10001', false],
  ['after the coins were taken', '10002', true],
])('the app ends %s: the gift stands in the chat, and a tap sends it', async (_, her, isPaid) => {
  const before = await endWhilePaying(her, isPaid)
  const { chat, gifts, states } = await openChat(her)
  await soon(() => expect(states()).toEqual(['failed']))
  chat.resendMessage(gifts()[0] ?? expect.fail())
  await soon(() => expect(states()).toEqual(['sent']))
  expect([coins(), heard.length]).toEqual([before - 10, 1])
})

test('whoever sends the same gift anew in place of the one that nobody knows of pays once', async () => {
  const her = '10003'
  const before = await endWhilePaying(her, true)
  const { states } = await openChat(her)
  await soon(() => expect(states()).toEqual(['failed']))
  const again = await openGifts(her)
  await again.panel.sendGift(again.rose, 1)
  await soon(() => expect(states()).toEqual(['sent']))
  expect([coins(), heard.length]).toEqual([before - 10, 1])
})

test('a gift whose payment a logout has interrupted waits for its giver, and stands in no chat of others', async () => {
  const { logout } = await import('~/account/session/logout')
  const her = '10004'
  const { panel, rose } = await openGifts(her)
  const before = coins()
  heard.length = 0
  service.faults.next(SEND, { code: 503, delay: 60_000 })
  const asked = vi.spyOn(service.faults, 'take')
  void panel.sendGift(rose, 1).catch(() => {})
  await soon(() => expect(asked).toHaveBeenCalledWith(SEND))
  await logout()

  await enterApp(app, '13800000003')
  const hers = await openChat(her)
  await soon(() => expect(hers.chat.state.isLoading).toBe(false))
  expect(hers.states()).toEqual([])
  await logout()

  await enterApp(app, HIM)
  const { chat, gifts, states } = await openChat(her)
  await soon(() => expect(states()).toEqual(['failed']))
  chat.resendMessage(gifts()[0] ?? expect.fail())
  await soon(() => expect(states()).toEqual(['sent']))
  expect([coins(), heard.length]).toEqual([before - 10, 1])
})

test('coins that come with a gift wait for their owner in the chat with its giver', async () => {
  const { logout } = await import('~/account/session/logout')
  const { rebates } = await import('~/gift/answer/rebates')
  const her = service.world.person(10_005) ?? expect.fail()
  const [gift = expect.fail()] = allGifts()
  giftTrade(service.world).giveAsResident({ from: her, to: me, gift, count: 1 }, true)
  // Others may thank meanwhile for the gifts of the tests above.
  const hers = () => rebates().state.filter(({ giverId }) => giverId === '10005')
  const waiting = [{ giverId: '10005', gift: { giftName: gift.giftName } }]
  await soon(() => expect(hers()).toMatchObject(waiting))
  await logout()
  await enterApp(app, '13800000003')
  expect(rebates().state).toEqual([])
  await logout()
  await enterApp(app, HIM)
  expect(hers()).toMatchObject(waiting)
})

test("no address under which the service serves a sender's own picture passes for a gift's effect", async () => {
  const [{ isUploadedFile }, { normalizeCdnUrl }] = await Promise.all([
    import('~/media/upload/objectKey'),
    import('~/net/cdn'),
  ])
  const { objects } = service.world
  const name = '10005/abcdefghijklmno1.webp'
  const { path } = objects.signPut(10_005, `user/message/${name}`)
  objects.putSigned(
    `user/message/${name}`,
    new URLSearchParams(path.split('?')[1]),
    Buffer.from('her picture'),
  )
  const isServed = async (address: string) =>
    (await (await fetch(normalizeCdnUrl(address))).text()) === 'her picture'

  const cdn = new URL(normalizeCdnUrl('/'))
  const served = [
    ...['', '/', '//', '///', '/\\', '\\/', './', 'gifts/../', 'gifts%2f../', 'gifts/%2e%2e%2f', '/../cdn/'],
    ...[cdn.href, ` ${cdn.href}/`, `${cdn.protocol}${cdn.host}\\cdn/`],
  ].map((start) => `${start}user/message/${name}`)
  served.push(
    ...[`user//message/${name}`, `user\\message/${name}`, `user/x%2f../message/${name}`],
    ...[`%75ser/message/${name}`, `us\ter/message/${name}`, `user%2fmessage%2f${name}`],
    ...[`user/message/${name}!350`, `user/message/${name}?playCount=5`, `user/message/${name}#.webp`],
    // The end of these leads elsewhere for whoever decodes it once more than the host does.
    ...[`user/message/${name}%2fx%2f..`, `user/message/${name}/x%252f..%252f..%252f..%252f..%252fgifts%2f..`],
  )
  for (const address of served) {
    expect([await isServed(address), isUploadedFile(address)], address).toEqual([true, true])
  }
  // Other hosts decode more than once, take a backslash for a slash, or guess what a broken code means.
  const servedElsewhere = [
    ...[`%2575ser/message/${name}`, `%252575ser/message/${name}`, `user%5cmessage%5c${name}`],
    ...[`%u0075ser/message/${name}`, `user%c0%afmessage/${name}`, `%zz%2f../user/message/${name}`],
  ]
  for (const address of servedElsewhere) expect(isUploadedFile(address), address).toBe(true)
  const effects = allGifts().map(({ specialParams }) => specialParams.webpUrl)
  for (const own of [...effects, '/gifts//rose.webp?playCount=2', normalizeCdnUrl('gifts/%E7%8E%AB.webp')]) {
    expect(isUploadedFile(own), own).toBe(false)
  }
})
