import { expect, test } from 'vitest'
import { phoneOf, testService } from '../../testService'
import { World } from '../../world'

let now = Date.now()
const service = await testService(new World(() => now))

async function user(phone: string) {
  const client = await phoneOf(service, phone)
  const coins = async () => (await client.call('h5/recharge/packs')).data.coins as number
  return { ...client, call: client.call.bind(client), coins }
}

test('a friend who joins with the code of an invitation brings coins to both', async () => {
  const inviter = await user('13800000001')
  const { inviteCode, posterList } = (await inviter.call('user/share/sharePoster', { applyModule: 'Invite' }))
    .data
  for (const { posterPic } of posterList) {
    const picture = await fetch(`${service.url}cdn/${posterPic}`)
    expect([picture.status, picture.headers.get('content-type')]).toEqual([200, 'image/svg+xml'])
  }
  const before = await inviter.coins()
  const friend = await user('13912345671')
  const profile = { sexType: 'MALE', nickname: '新来的朋友', birthday: '1995-05-05' }
  await friend.call('user/acct/data/initInfo', { ...profile, inviteCode })
  expect([(await inviter.coins()) - before, await friend.coins()]).toEqual([50, 350])
  const timesOfFriends = async () =>
    (await inviter.call('h5/invite/info')).data.friends.map(({ nickname, time }: Record<string, string>) =>
      nickname === '新来的朋友' ? `new ${time}` : time,
    )
  expect(await timesOfFriends()).toEqual(['new 1分钟前加入', '2天前加入', '11天前加入', '20天前加入'])
  now += 9 * 24 * 3_600_000
  expect(await timesOfFriends()).toEqual(['2天前加入', 'new 9天前加入', '11天前加入', '20天前加入'])

  const other = await user('13912345672')
  const join = async (code: string) =>
    (await other.call('user/acct/data/initInfo', { ...profile, nickname: '另一个', inviteCode: code })).code
  // A slip in the code would cost both their coins: it can't be handed in later.
  expect([await join('12'), await join(` ${inviteCode} `), await other.coins()]).toEqual([400, 200, 350])
})

test('a share password leads to what was shared, and nobody knows the others', async () => {
  const { call } = await user('13800000002')
  const { data } = await call('user/share/shareSVGPoster', { shareKeyType: 'Activity', relateId: 'party' })
  expect((await call('act/helprp/checkCode', { code: data.shareKeyCode })).data).toMatchObject({
    touchType: 'H5',
  })
  expect((await call('act/helprp/checkCode', { code: '#ABC1#' })).code).toBe(501)
  expect((await call('user/share/shareSVGPoster', { shareKeyType: 'x', relateId: '' })).data).toBeNull()
})
