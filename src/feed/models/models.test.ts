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

test('a change reaches the post once, and leaves a list alone that has nothing new in it', () => {
  const posts = [Post.make({ postId: 1, praiseNum: 3 }), Post.make({ postId: 2, hasPraise: true })]
  const liked = applyPostChange(posts, { postId: 1, deleted: false, hasPraise: true })
  expect(liked[0]).toMatchObject({ hasPraise: true, praiseNum: 4 })
  expect(applyPostChange(liked, { postId: 1, deleted: false, hasPraise: true })).toBe(liked)
  expect(applyPostChange(posts, { postId: 9, deleted: true })).toBe(posts)
  expect(applyPostChange(posts, { postId: 2, deleted: false, hasPraise: false })[1]?.praiseNum).toBe(0)
  expect(applyPostChange(posts, { postId: 1, deleted: true })).toEqual([posts[1]])
})
