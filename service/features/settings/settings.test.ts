import { expect, test } from 'vitest'
import { FeeSettings } from '~/call/fees/FeeSettings'
import { relations } from '../../people/relations'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const [HER, HIM] = [10_901, 10_902]

test('a man pays what a woman asks, and reaches her only while she takes calls', async () => {
  const [her, him] = [await phoneOf(service, '13800000001'), await phoneOf(service, '13800000002')]
  service.world.ledger.add(HIM, '充值', { coins: 1000 })
  // Friends would pay less.
  relations(service.world).end(HER, HIM)
  const settings = async () => FeeSettings.read((await her.call('social/user/message/settings')).data)
  const change = async (setting: Record<string, string>) =>
    (await her.call('social/user/message/updateSettings', setting)).code
  const priceOfCall = async () => {
    const call = await him.call('social/friend/netcall/create', { friendId: HER, callType: 'Voice' })
    if (call.code === 200) await him.call('social/friend/netcall/cancel', { callId: call.data.callId })
    return call.data?.beans ?? (call.message || call.code)
  }

  const { msgFeeDetailList, voiceFeeDetailList } = await settings()
  const [message, voice] = [msgFeeDetailList[0]!.fee, voiceFeeDetailList[0]!.fee]
  expect([await change({ msgFee: `${message}` }), await change({ voiceFee: `${voice}` })]).toEqual([200, 200])
  expect(await settings()).toMatchObject({ msgFee: message, voiceFee: voice, voiceAnswer: true })
  const chat = await him.call('social/friend/chat/basic', { friendId: HER })
  expect([chat.data.msgFee, chat.data.voiceFee, await priceOfCall()]).toEqual([message, voice, voice])

  expect(await change({ voiceFee: '99999' })).toBe(400)
  // What others spend on her brings her charm, and charm higher prices.
  expect(await change({ voiceFee: '200' })).toBe(400)
  service.world.ledger.earn(HER, 50_000, '礼物收益', HIM)
  // Nobody pays more for a call than they have read, however quickly she changes the price.
  const readPrices = () => him.call('social/friend/netcall/priceV3', { friendId: HER, callType: 'All' })
  await readPrices()
  expect([await change({ voiceFee: '200' }), await priceOfCall()]).toEqual([200, 1402])
  await readPrices()
  expect(await priceOfCall()).toBe(200)
  await change({ voiceFee: `${voice}` })
  expect(await change({ voiceAnswer: 'False' })).toBe(200)
  expect(await priceOfCall()).toBe('对方暂不接听语音通话')
  expect(await settings()).toMatchObject({ voiceFee: voice, voiceAnswer: false, videoAnswer: true })
})
