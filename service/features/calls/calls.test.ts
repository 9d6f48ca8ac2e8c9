import { once } from 'node:events'
import { beforeEach, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { NetCallBean } from '~/call/models/NetCallBean'
import { soon } from '~/testing/soon'
import { phoneOf, testService } from '../../testService'

const service = await testService()
let events: [to: number, event: string][]
const [HER, HIM] = [10_901, 10_902]
beforeEach(() => {
  events = []
  vi.spyOn(service.world.im, 'isConnected').mockReturnValue(true)
  vi.spyOn(service.world.im, 'push').mockImplementation((to, event) => events.push([to, event]))
})

async function both() {
  const [her, him] = [await phoneOf(service, '13800000001'), await phoneOf(service, '13800000002')]
  return { her, him }
}
const path = (name: string) => `social/friend/netcall/${name}`
/** Opens a line to a call's channel; without `autoPong` as that of a phone that has gone. */
const join = (token: string, autoPong = true) =>
  new WebSocket(`${service.url.replace('http', 'ws')}ws/call?token=${encodeURIComponent(token)}`, {
    autoPong,
  })

test('the two hear each step of a call, meet in its channel, and the man pays the woman by the minute', async () => {
  const { her, him } = await both()
  const { ledger } = service.world
  ledger.add(HIM, '充值', { coins: 1000 })
  const before = ledger.coinsOf(HIM)
  const call = NetCallBean.read(
    (await him.call(path('create'), { friendId: HER, callType: 'Video', sourceType: 'Chat' })).data,
  )
  const { callId, beans } = call
  expect(beans).toBeGreaterThan(0)
  const hisSocket = join(call.token)
  await once(hisSocket, 'open')
  expect((await him.call(path('create'), { friendId: 10_903, callType: 'Voice' })).code).toBe(400)
  const seen = NetCallBean.read((await her.call(path('info'), { callId })).data)
  expect(seen).toMatchObject({ callerInfo: { nickname: '陈屿' }, channelId: call.channelId, beans: 0 })

  // Whoever lets it ring sees and hears nobody.
  expect((await once(join(seen.token), 'close'))[0]).toBe(4404)
  expect((await her.call(path('accept'), { callId })).code).toBe(200)
  const herSocket = join(seen.token)
  const heard: string[] = []
  herSocket.on('message', (data) => heard.push(JSON.parse(String(data)).type))
  expect(String((await once(hisSocket, 'message'))[0])).toContain(`"userId":${HER}`)
  // What the service itself says, such as who has joined and by which servers, no app can say in its name.
  for (const type of ['joined', 'left', 'pong', 'offer']) hisSocket.send(JSON.stringify({ type }))
  await soon(() => expect(heard).toEqual(['joined', 'offer']))

  const bill = (await him.call(path('hangUp'), { callId, duration: 3 })).data
  expect(bill).toMatchObject({ hangUpId: HIM, billUserId: HIM, totalBeans: beans })
  expect((await once(herSocket, 'close'))[0]).toBe(4404)
  expect(ledger.coinsOf(HIM)).toBe(before - beans)
  const [log] = (await him.call(path('list'))).data.list
  expect(log.callLogType).toBe(log.duration > 0 ? '通话时长' : '已接通')
  expect(events).toEqual([
    [HER, 'NetCallReceive'],
    [HIM, 'NetCallAccept'],
    [HER, 'NetCallAccept'],
    [HIM, 'NetCallDeductBeans'],
    [HIM, 'NetCallHangUp'],
    [HER, 'NetCallHangUp'],
  ])
  expect((await her.call(path('list'))).data.list[0]).toMatchObject({ friendId: HIM, hasCaller: 'False' })
})

test('whoever asks for the bill of a call has hung up, and pays nothing if the other line was dead', async () => {
  const { her, him } = await both()
  service.world.ledger.add(HIM, '充值', { coins: 1000 })
  const { callId, token } = (await him.call(path('create'), { friendId: HER, callType: 'Voice' })).data
  await once(join(token, false), 'open')
  await her.call(path('accept'), { callId })
  const herSocket = join((await her.call(path('info'), { callId })).data.token)
  await once(herSocket, 'message')

  const stranger = await phoneOf(service, '13800000003')
  expect((await stranger.call(path('result'), { callId })).code).toBe(400)
  expect(events.at(-1)).toEqual([HER, 'NetCallAccept'])
  vi.spyOn(service.world, 'now').mockImplementation(() => Date.now() + 7000)
  const bill = (await him.call(path('result'), { callId })).data
  expect(bill).toMatchObject({ billUserId: HIM, totalBeans: 0 })
  expect(bill.duration).toBeGreaterThanOrEqual(7)
  expect((await her.call(path('result'), { callId })).data).toMatchObject({ duration: bill.duration })
  expect(events.slice(-2)).toEqual([
    [HIM, 'NetCallHangUp'],
    [HER, 'NetCallHangUp'],
  ])
})

test('whoever has proved the legal name sends pictures, whatever is known of the portrait', async () => {
  const { her } = await both()
  const person = service.world.person(HER) ?? expect.fail()
  for (const [realName, realPerson] of [
    [true, false],
    [false, true],
  ] as const) {
    Object.assign(person, { realName, realPerson })
    const call = (await her.call(path('create'), { friendId: HIM, callType: 'Video' })).data
    expect(NetCallBean.read(call)).toMatchObject({ realUser: realName, callerInfo: { realUser: realName } })
    await her.call(path('cancel'), { callId: call.callId, cancelType: 'NORMAL' })
  }
})

test('after a block neither of the two can call the other', async () => {
  const { her, him } = await both()
  await her.call('social/friend/relation/black', { friendId: HIM })
  expect((await her.call(path('create'), { friendId: HIM, callType: 'Voice' })).code).toBe(1403)
  expect((await him.call(path('create'), { friendId: HER, callType: 'Voice' })).code).toBe(1403)
  await her.call('social/friend/relation/recover', { friendId: HIM })
  expect(events).toEqual([])
})

test('a call belongs to its two parties, and ends once', async () => {
  const { her, him } = await both()
  const { callId } = (await her.call(path('create'), { friendId: HIM, callType: 'Voice' })).data
  const stranger = await phoneOf(service, '13800000003')
  expect((await stranger.call(path('info'), { callId })).code).toBe(400)
  expect((await stranger.call(path('create'), { friendId: HIM, callType: 'Voice' })).code).toBe(2806)

  await him.call(path('refuse'), { callId })
  await her.call(path('cancel'), { callId, cancelType: 'NORMAL' })
  expect(events).toEqual([
    [HIM, 'NetCallReceive'],
    [HER, 'NetCallRefuse'],
    // The man's other windows ring too, and have to stop.
    [HIM, 'NetCallRefuse'],
  ])
  expect((await him.call(path('accept'), { callId })).code).toBe(400)
  expect((await her.call(path('list'))).data.list[0].callLogType).toBe('对方已拒绝')

  // An app whose refusal was lost on the way hangs up.
  const next = (await her.call(path('create'), { friendId: HIM, callType: 'Voice' })).data
  await him.call(path('hangUp'), { callId: next.callId, duration: 0 })
  expect(events.at(-1)).toEqual([HIM, 'NetCallRefuse'])
})

test('a call ends with the session of its caller or talker; one that rings goes on at the next device', async () => {
  const { her, him } = await both()
  service.world.ledger.add(HIM, '充值', { coins: 1000 })
  const call = (phone: typeof her, friendId: number) =>
    phone.call(path('create'), { friendId, callType: 'Voice' })
  const heard = (user: number) =>
    events.flatMap(([to, event]) => (to === user && event.startsWith('NetCall') ? event : []))
  await call(him, HER)
  const hisTablet = await phoneOf(service, '13800000002')
  expect(heard(HER)).toEqual(['NetCallReceive', 'NetCallCancel'])

  events = []
  const { callId } = (await call(her, HIM)).data
  const hisPhone = await phoneOf(service, '13800000002')
  expect(heard(HIM)).toEqual(['NetCallReceive', 'NetCallReceive'])
  expect((await hisTablet.call(path('accept'), { callId })).code).toBe(500)
  expect((await hisPhone.call(path('accept'), { callId })).code).toBe(200)
  await phoneOf(service, '13800000002')
  expect(heard(HER)).toEqual(['NetCallAccept', 'NetCallDisconnect'])
})
