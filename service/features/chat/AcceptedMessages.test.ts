import { beforeEach, expect, test, vi } from 'vitest'
import type { JsonMap } from '~/core/json'
import type { ImService } from '../../im/ImService'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const im = service.world.im as ImService
const [HIM, HER, ANOTHER] = [10_902, 10_901, 10_001]
const him = await phoneOf(service, '13800000002')
beforeEach(() => {
  const file = { type: 'image/png', bytes: new Uint8Array() }
  vi.spyOn(service.world.objects, 'ownOf').mockReturnValue(file)
})

const text = { kind: 'text', text: '在吗' }
const picture = { kind: 'image', remoteUrl: 'a.png' }
const custom = (type: string) => ({
  kind: 'custom',
  objectName: 's:privateChatCustomMessage',
  fields: { type, context: '{}' },
})
let count = 0
/** What the messaging service answers to his app. */
const write = (to: number, content: object, uid = `new ${count++}`) =>
  im.accept(HIM, { uid, conversationType: 'private', targetId: String(to), content }).code
const ask = async (endpoint: string, body: JsonMap) =>
  (await him.call(`social/friend/${endpoint}`, { friendId: HER, content: '在吗', ...body })).data

test('a message arrives if the API has accepted it for this receiver, as what it is', async () => {
  service.world.ledger.add(HIM, '充值', { coins: 1000 })
  await ask('chat/sendMsg', { localMsgId: 'text' })
  await ask('chat/sendMsg', { localMsgId: 'refused', content: '#1001' })
  await ask('chat/sendMsg', { localMsgId: 'only', content: '加微信' })
  await ask('chat/sendMsg', { localMsgId: 'masked', content: '笨蛋' })
  await ask('chat/sendPic', { localMsgId: 'picture', content: 'a.png' })
  await ask('chat/sendVoice', { localMsgId: 'voice', filePath: 'a.wav' })
  await ask('chat/sendDice', { localMsgId: 'dice', content: '6' })
  await ask('chat/sendGift', { localMsgId: 'gift', chatGiftId: 105, count: 1 })
  const voice = { kind: 'voice', remoteUrl: 'a.wav', duration: 1 }
  const tries = [
    [HER, text, 'never asked', 403],
    [HER, custom('Text'), 'never asked', 403],
    [HER, text, 'refused', 403],
    [HER, { ...text, text: '加微信' }, 'only', 403],
    [ANOTHER, text, 'text', 403],
    [HER, custom('Gift'), 'text', 403],
    [HER, custom('Text'), 'text', 403],
    [HER, { ...text, text: '加微信' }, 'text', 403],
    [HER, { ...text, text: '笨蛋' }, 'masked', 403],
    [HER, { ...picture, remoteUrl: 'b.png' }, 'picture', 403],
    [HER, text, 'text', 0],
    [HER, { ...text, text: '**' }, 'masked', 0],
    [HER, picture, 'picture', 0],
    [HER, voice, 'voice', 0],
    [HER, custom('Expression_Animation'), 'dice', 0],
    [HER, custom('Gift'), 'gift', 0],
    [HER, custom('Expression_Image'), 'never asked', 0],
  ] as const
  expect(tries.map(([to, content, uid]) => write(to, content, uid))).toEqual(
    tries.map(([, , , code]) => code),
  )
})

test('what the service itself has called for arrives once, under any id', async () => {
  // The answer to the first tap was lost.
  await ask('chat/chatUp', { friendId: ANOTHER })
  const greeting = { ...text, text: (await ask('chat/chatUp', { friendId: ANOTHER })).content }
  expect([text, greeting, greeting].map((each) => write(ANOTHER, each))).toEqual([403, 0, 403])

  im.push(HIM, 'SystemChatUp', { content: '在吗', friendUser: { userId: 10_003 } })
  expect([write(10_003, text), write(10_003, text)]).toEqual([0, 403])

  const { types } = await ask('marriage/choose', {})
  const wishes = types.map(({ parameter }: JsonMap) => [parameter, '1'])
  await ask('marriage/portray', { chooseType: 'Init', ...Object.fromEntries(wishes) })
  const { friendUser } = await ask('marriage/calculate', {})
  await ask('chat/sendPic', { friendId: friendUser.userId, content: 'a.png', sourceType: 'MarriageResult' })
  expect([write(friendUser.userId, picture), write(friendUser.userId, picture)]).toEqual([0, 403])
})
