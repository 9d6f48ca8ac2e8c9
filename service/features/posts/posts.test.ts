import { expect, test } from 'vitest'
import type { JsonMap } from '~/core/json'
import { PostDetail } from '~/feed/models/Post'
import { GroupDetail, PostGroupList } from '~/feed/models/PostGroup'
import { PostListPage, postsOf } from '~/feed/models/PostListPage'
import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { demoAccounts } from '../../people/people'
import { phoneOf, testService } from '../../testService'
import { allPosts } from './allPosts'

const service = await testService()

async function phone(number: string) {
  const client = await phoneOf(service, number)
  const list = async (path: string, body: JsonMap) =>
    PostListPage.read((await client.call(path, { offset: 0, ...body })).data)
  return { ...client, list, id: service.world.personByPhone(number)?.id ?? 0 }
}
const [first = '', second = ''] = demoAccounts.map((account) => account.phone)

test('square, circles, people and home pages show the same posts', async () => {
  const me = await phone(first)
  const [newest, hot, next] = await Promise.all([
    me.list('social/post/list', { postType: 'New' }),
    me.list('social/post/list', { postType: 'Recom' }),
    me.list('social/post/list', { postType: 'New', offset: 20 }),
  ])
  expect([postsOf(newest).length, newest.hasMore, postsOf(next).length]).toEqual([20, true, 20])
  expect([hot.adList.length, hot.groupList.length, hot.overflowGroup?.groupId]).toEqual([3, 7, 1])
  expect(postsOf(hot).flatMap(({ fixGroup }) => fixGroup?.groupName ?? [])).toEqual(['今天吃什么'])
  const ids = [...postsOf(newest), ...postsOf(next)].map(({ postId }) => postId)
  expect(new Set(ids).size).toBe(40)

  const post = postsOf(newest).find(({ group, picList }) => group && picList.length > 0)
  const { data: circles } = await me.call('social/group/choose')
  const circle = PostGroupList.read(circles).list.find(({ groupId }) => groupId === post?.group?.groupId)
  const { groupId = 0 } = circle ?? {}
  expect(GroupDetail.read((await me.call('social/group/detail', { groupId })).data)).toMatchObject({
    postNum: circle?.postNum,
    groupName: circle?.groupName,
  })
  expect(postsOf(await me.list('social/group/postList', { groupId }))).toContainEqual(post)
  const userId = post?.userId ?? 0
  expect(postsOf(await me.list('social/post/userPost', { userId }))).toContainEqual(post)
  const home = PersonalInfo.read((await me.call('user/acct/info/homePage', { userId })).data)
  expect(home.latestPostPic).toContain(post?.picList[0]?.pic)
})

test('a like is counted once, and its author hears of it; only the author deletes', async () => {
  const [fan, author] = [await phone(first), await phone(second)]
  const post = allPosts(service.world).add({
    ...{ authorId: author.id, content: '今天的云', pictures: [], film: null },
    ...{ groupId: 0, city: '', location: '', time: service.world.now() },
  })
  const notices: unknown[] = []
  const { im } = service.world
  service.world.im = { ...im, notice: (...notice) => notices.push(notice) }
  for (const tap of ['postPraise', 'postPraise', 'cancelPraisePost', 'postPraise']) {
    await fan.call(`social/post/${tap}`, { postId: post.id })
  }
  service.world.im = im
  expect(notices).toMatchObject([[author.id, 'praiseNoticeSender', { postId: post.id, content: '今天的云' }]])

  const detail = async () =>
    PostDetail.read((await fan.call('social/post/postDetail', { postId: post.id })).data).post
  expect(await detail()).toMatchObject({ hasPraise: true, praiseNum: 1, readNum: 1 })
  await fan.call('social/post/cancelPraisePost', { postId: post.id })
  expect(await detail()).toMatchObject({ hasPraise: false, praiseNum: 0 })

  expect(await fan.call('social/post/deletePost', { postId: post.id })).toMatchObject({ code: 400 })
  await author.call('social/post/deletePost', { postId: post.id })
  expect(await detail()).toBeNull()
})

test('every picture and film of the posts is there', async () => {
  const all = allPosts(service.world).seenBy(0)
  const kinds = new Map(
    all.flatMap(({ film, pictures }) =>
      [film?.cover, ...pictures.map(({ pic }) => pic)].map(
        (path = '') => [path.split('-')[0], path] as const,
      ),
    ),
  )
  kinds.delete('')
  const answers = await Promise.all([...kinds.values()].map((path) => fetch(`${service.url}cdn/${path}`)))
  expect(answers.filter(({ ok }) => !ok).map(({ url }) => url)).toEqual([])
  expect(answers.length).toBeGreaterThan(8)
})

test('after a block neither of the two finds the posts of the other', async () => {
  const both = [await phone(first), await phone(second)] as const
  const found = () =>
    Promise.all(
      both.map(async ({ list }, i) => {
        const userId = both[1 - i]?.id ?? 0
        const lists = [
          await list('social/post/list', { postType: 'New' }),
          await list('social/post/userPost', { userId }),
        ]
        return lists.map((posts) => postsOf(posts).some((post) => post.userId === userId))
      }),
    )
  const [hers] = both.map(({ id }) =>
    allPosts(service.world).add({
      ...{ authorId: id, content: '今天的云', pictures: [], film: null },
      ...{ groupId: 0, city: '', location: '', time: service.world.now() },
    }),
  )
  expect((await found()).flat()).toEqual([true, true, true, true])
  await both[0].call('social/friend/relation/black', { friendId: both[1].id })
  expect((await found()).flat()).toEqual([false, false, false, false])
  // The notice of a like would reach her too.
  expect((await both[1].call('social/post/postPraise', { postId: hers?.id ?? 0 })).code).toBe(400)
  await both[0].call('social/friend/relation/recover', { friendId: both[1].id })
})
