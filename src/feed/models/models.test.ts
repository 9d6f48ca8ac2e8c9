import { expect, test } from 'vitest'
import { Post } from './Post'
import { applyPostChange } from './PostChange'
import { PostListPage, postsOf } from './PostListPage'

test.each([
  [{}, true, []],
  [{ hasMore: null, list: [{ postId: 1 }] }, true, [1]],
  [{ hasMore: 'abc', postList: [], list: [{ postId: 1 }] }, false, []],
  [{ hasMore: 'False', postList: [{ postId: '2', postTime: 12, picList: null, group: 'x' }] }, false, [2]],
])('a page %j', (json, hasMore, ids) => {
  const page = PostListPage.read(json)
  expect([page.hasMore, postsOf(page).map(({ postId }) => postId)]).toEqual([hasMore, ids])
})

test('words of another type fail the whole page', () => {
  expect(() => PostListPage.read({ postList: [{ content: 5 }] })).toThrow('content')
})

test('an endless post or name is cut, so that it stops nobody', () => {
  const families = '👨‍👩‍👧'.repeat(1000)
  const read = (content: string) =>
    Post.read({ content, nickname: content, location: content, sign: content })
  const { nickname, location, sign, ...post } = read('长'.repeat(300_000))
  expect(post.content).toBe('长'.repeat(1000))
  for (const text of [nickname, location, sign]) expect(text).toHaveLength(60)
  // A text of the greatest length that the form takes stays whole, and joined emoji can't make a text endless.
  expect(read(families).content).toBe(families)
  expect(read('👧\u200d'.repeat(100_000)).content.length).toBeLessThan(10_000)
})

test('a change reaches the post once, and leaves a list alone that has nothing new in it', () => {
  const posts = [Post.make({ postId: 1, praiseNum: 3 }), Post.make({ postId: 2, hasPraise: true })]
  const liked = applyPostChange(posts, { postId: 1, deleted: false, hasPraise: true })
  expect(liked[0]).toMatchObject({ hasPraise: true, praiseNum: 4 })
  expect(applyPostChange(liked, { postId: 1, deleted: false, hasPraise: true })).toBe(liked)
  expect(applyPostChange(posts, { postId: 9, deleted: true })).toBe(posts)
  expect(applyPostChange(posts, { postId: 2, deleted: false, hasPraise: false })[1]?.praiseNum).toBe(0)
  expect(applyPostChange(posts, { postId: 1, deleted: true })).toEqual([posts[1]])
})
