import { expect, test, vi } from 'vitest'
import type { ImService } from '../../im/ImService'
import { phoneOf, testService } from '../../testService'
import { World } from '../../world'
import { bindings } from '../account/bindings'
import { deletions } from '../account/deletions'
import { phoneOwner } from '../account/phoneOwner'
import { postsOf } from '../posts/allPosts'
import { deleteDueAccounts } from './security'

const service = await testService()
const [HER, HIM] = [10_901, 10_902]

test('nothing reaches an account that is about to be deleted, and nobody pays for trying', async () => {
  const [her, him] = [await phoneOf(service, '13800000001'), await phoneOf(service, '13800000002')]
  const { ledger, im } = service.world
  ledger.add(HIM, '充值', { coins: 5000 })
  const coins = ledger.coinsOf(HIM)
  vi.spyOn(service.world.objects, 'ownOf').mockReturnValue({ type: 'image/png', bytes: new Uint8Array() })
  const requests = {
    'chat/sendMsg': { content: '在吗' },
    'chat/sendDice': { content: '6' },
    'chat/sendPic': { content: 'a.png' },
    'chat/sendGift': { chatGiftId: 105, count: 1 },
    'chat/chatUp': {},
    'netcall/create': { callType: 'Voice' },
  }
  const tryAll = async () => {
    const codes = []
    for (const [path, body] of Object.entries(requests)) {
      codes.push((await him.call(`social/friend/${path}`, { friendId: HER, ...body })).code)
    }
    const fields = { type: 'Expression_Image', context: '{}' }
    const content = { kind: 'custom', objectName: 's:privateChatCustomMessage', fields }
    const message = { uid: String(codes), conversationType: 'private', targetId: String(HER), content }
    return [...codes, (im as ImService).accept(HIM, message).code]
  }
  await her.call('user/acct/login/destroyAccountV1', { reason: 'other' })
  expect(await tryAll()).toEqual([400, 400, 400, 400, 400, 400, 403])
  expect(ledger.coinsOf(HIM)).toBe(coins)

  const { errorData } = await her.login('13800000001')
  await her.call('user/acct/login/revokeDestroy', { message: errorData?.token ?? '' })
  expect(await tryAll()).toEqual([200, 200, 200, 200, 200, 200, 0])
})

test('whoever gives up their account reads which coins and earnings are lost with it', async () => {
  const phone = await phoneOf(service, '13800000003')
  const { id } = service.world.personByPhone('13800000003') ?? expect.fail()
  const { ledger } = service.world
  ledger.add(id, '消费', { coins: -ledger.coinsOf(id), cash: 6500 - ledger.cashOf(id) })
  const warning = async () => (await phone.call('user/acct/login/checkDestroy')).message
  expect(await warning()).toBe('你还有65.00元收益没有提现，注销后将全部清空。')
  ledger.add(id, '充值', { coins: 60 })
  expect(await warning()).toBe('你还有60金币没有用完，65.00元收益没有提现，注销后将全部清空。')
})

test('an account is deleted after seven days with its posts, and its number and WeChat belong to somebody new', () => {
  let now = 1_800_000_000_000
  const world = new World(() => now)
  const her = phoneOwner(world, '13800000001')
  bindings(world).bind('weixin', 'an account', her.id)
  const posts = () => postsOf(world, her.id, HIM).length
  expect(posts()).toBeGreaterThan(0)
  deletions(world).begin(her.id)
  now += 7 * 24 * 3_600_000 - 1
  deleteDueAccounts(world)
  expect(phoneOwner(world, '13800000001')).toBe(her)
  now += 1
  deleteDueAccounts(world)
  const next = phoneOwner(world, '13800000001')
  expect([next.id === her.id, next.regComplete, posts()]).toEqual([false, false, 0])
  expect(bindings(world).bind('weixin', 'an account', next.id)).toBe(true)
})
