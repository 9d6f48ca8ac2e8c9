import { expect, test } from 'vitest'
import type { JsonMap } from '~/core/json'
import { PostListPage, postsOf } from '~/feed/models/PostListPage'
import { demoAccounts } from '../../people/people'
import { phoneOf, testService } from '../../testService'

const service = await testService()
const [mine, others] = demoAccounts.map(({ phone }) => phone) as [string, string]

/** Uploads a picture as the app does. */
async function upload(number: string, file: string): Promise<string> {
  const { id } = service.world.personByPhone(number) ?? expect.fail()
  const key = `user/head/${id}/${file}`
  const { path } = service.world.objects.signPut(id, key)
  const picture = await fetch(`${service.url}cdn/people/${id}/head.jpg`)
  const { ok } = await fetch(service.url + path, { method: 'PUT', body: await picture.arrayBuffer() })
  expect(ok).toBe(true)
  return key
}

test('nobody can show as their own what another has uploaded', async () => {
  const me = await phoneOf(service, mine)
  const [own, foreign] = [
    await upload(mine, 'abcdefghijklmno1.jpg'),
    await upload(others, 'abcdefghijklmno2.jpg'),
  ]
  const codes = async (headPic: string) => [
    (await me.call('social/post/pubPost', { content: '今天的我', pics: headPic })).code,
    (await me.call('user/acct/data/updateHeadPic', { headPic, check: 'False' })).code,
    (await me.call('user/acct/data/updateCover', { coverPic: headPic, logId: 0 })).code,
  ]
  expect(await codes(foreign)).toEqual([400, 400, 400])
  expect(await codes(own)).toEqual([200, 200, 200])
})

test('a post tells where its author is only if the author has chosen a place', async () => {
  const me = await phoneOf(service, mine)
  const pics = await upload(mine, 'abcdefghijklmno4.jpg')
  const places: JsonMap[] = [{}, { city: '上海市', location: '外滩' }]
  for (const place of places) await me.call('social/post/pubPost', { content: '今天的云', pics, ...place })
  const posts = PostListPage.read((await me.call('social/post/list', { postType: 'New', offset: 0 })).data)
  expect(postsOf(posts).slice(0, 2)).toMatchObject([
    { city: '上海市', location: '外滩' },
    { city: '', location: '' },
  ])
})

test('a post is no longer than its form', async () => {
  const me = await phoneOf(service, mine)
  const pics = await upload(mine, 'abcdefghijklmno3.jpg')
  const publish = async (content: string, more = {}) =>
    (await me.call('social/post/pubPost', { content, pics, ...more })).code
  expect(await publish('长'.repeat(100_000))).toBe(400)
  expect(await publish('你好', { location: '长'.repeat(1000) })).toBe(400)
  expect(await publish('👨‍👩‍👧'.repeat(1000))).toBe(200)
})

test.each([
  ['官方客服', 400],
  ['官 方\u200b-客　服', 400],
  ['暖屿安全中心', 400],
  ['\u200b\u3164 \u2800', 400],
  ['', 400],
  ['一二三四五六七八九十一', 400],
  ['违规', 420],
  ['👨‍👩‍👧小雨', 200],
])('the name %j is answered with %i', async (nickname, code) => {
  const me = await phoneOf(service, mine)
  expect(await me.call('user/acct/data/update', { nickname })).toMatchObject({ code })
})
