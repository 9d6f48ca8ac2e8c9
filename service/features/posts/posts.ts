import { parseInt } from '~/core/json'
import { Post, PostDetail } from '~/feed/models/Post'
import { GroupDetail, PostGroupList } from '~/feed/models/PostGroup'
import { PostListPage } from '~/feed/models/PostListPage'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { type Call, CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { HttpError } from '../../http'
import { SeededRandom } from '../../people/random'
import { relations } from '../../people/relations'
import { allPosts, postsFor, postsOf, type StoredPost } from './allPosts'
import { type Circle, circleOf, circles, groupDetailOf, groupOf, groupRefOf } from './groups'
import { writePost } from './oldPosts'
import { postFile } from './postPicture'
import { praise } from './praise'
import { shownPost } from './shownPost'
import { type Theme, words } from './words'

/** How many hot posts stand above the circle that is shown among them. */
const AMONG_HOT = 6

/** The square, the circles, and each user's posts. */
export const posts = feature({
  endpoints: {
    'social/post/list': (call) => {
      const seen = seenBy(call)
      if (call.body.postType === 'Intimate') {
        const friends = new Set(
          relations(call.world)
            .friendsOf(call.me.id)
            .map(({ id }) => id),
        )
        return page(
          call,
          seen.filter(({ authorId }) => friends.has(authorId)),
        )
      }
      if (call.body.postType === 'Recom') {
        const hot: (StoredPost | Circle)[] = seen.sort(byHeat(call))
        return page(call, hot.toSpliced(AMONG_HOT, 0, ...circles.slice(1, 2)), hotExtras(call))
      }
      return page(call, seen)
    },

    'social/post/userPost': (call) => page(call, postsOf(call.world, parseInt(call.body.userId), call.me.id)),

    'social/post/postDetail': (call) => {
      const post = find(call)
      if (post) post.reads++
      return PostDetail.write({ post: post ? shownPost(call, post) : null })
    },

    'social/post/postPraise': (call) => {
      praise(call.world, postIn(call), call.me)
      return null
    },
    'social/post/cancelPraisePost': (call) => {
      postIn(call).likes.delete(call.me.id)
      return null
    },

    'social/post/deletePost': (call) => {
      const post = postIn(call)
      if (post.authorId !== call.me.id) throw refuse(CODE.badRequest, '只能删除自己的动态')
      allPosts(call.world).delete(post.id)
      return null
    },

    'social/group/choose': (call) => PostGroupList.write({ list: groupsFor(call) }),

    'social/group/detail': (call) => {
      const circle = circleOf(parseInt(call.body.groupId))
      if (!circle) throw refuse(CODE.badRequest, '圈子不存在')
      return GroupDetail.write(groupDetailOf(circle, inCircle(call, circle.id).length))
    },
    'social/group/postList': (call) => page(call, inCircle(call, parseInt(call.body.groupId))),
  },

  files: { 'cdn/posts/': postFile },

  orders: {
    posts: ({ posts: count, by }, world) => {
      const author = [...world.people.values()].find(({ id, phone }) =>
        [String(id), phone].includes(String(by)),
      )
      if (by !== undefined && !author) throw new HttpError(400, `Nobody is called ${by}`)
      const random = new SeededRandom(parseInt(count))
      const themes = Object.keys(words) as Theme[]
      for (let i = 0; i < Math.min(5000, parseInt(count)); i++) {
        const theme = random.pick(themes)
        allPosts(world).add(
          writePost(world, random, theme, random.pick(words[theme]), world.now() - i * 60_000, author),
        )
      }
    },
  },
  help: (url) => `Posts
  curl -d '{"posts":1000}' ${url}control
      so many more posts of everybody, or by one person: "by":"13800000001"`,
})

const seenBy = ({ world, me }: Call): StoredPost[] => postsFor(world, me.id)

const inCircle = (call: Call, id: number) => seenBy(call).filter(({ groupId }) => groupId === id)

const find = (call: Call) => seenBy(call).find(({ id }) => id === parseInt(call.body.postId))

function postIn(call: Call): StoredPost {
  const post = find(call)
  if (!post) throw refuse(CODE.badRequest, '动态不存在')
  return post
}

function page(call: Call, all: readonly (StoredPost | Circle)[], extras: Partial<PostListPage> = {}) {
  const { items, offset, hasMore } = pageOf(call, all)
  const postList = items.map((item) =>
    'authorId' in item ? shownPost(call, item) : Post.make({ postId: item.id, fixGroup: groupRefOf(item) }),
  )
  return PostListPage.write(
    PostListPage.make({ postList, hasMore, offset: offset + items.length, ...extras }),
  )
}

/** Puts new and liked posts first: a like counts as much as being six hours newer. */
function byHeat({ world }: Call): (a: StoredPost, b: StoredPost) => number {
  const heat = ({ likes, time }: StoredPost) => likes.size - (world.now() - time) / (6 * 3_600_000)
  return (a, b) => heat(b) - heat(a)
}

const groupsFor = (call: Call) => {
  const seen = seenBy(call)
  return circles.map((circle) => groupOf(circle, seen.filter(({ groupId }) => groupId === circle.id).length))
}

function hotExtras(call: Call): Partial<PostListPage> {
  const advert = (name: string, touchType: string, page = '') =>
    AdItem.make({
      adCode: name,
      resType: 'Pic',
      resUrl: `${call.origin}cdn/mine/${name}.svg`,
      touchType,
      touchValue: page && `${call.origin}web/${page}`,
    })
  const [first] = circles
  return {
    adList: [
      advert('party', 'H5', 'party.html?nav=n'),
      advert('invite', 'PubPost'),
      advert('fate', 'Marriage'),
    ],
    groupList: groupsFor(call),
    overflowGroup: first ? groupRefOf(first) : null,
  }
}
