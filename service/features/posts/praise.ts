import { SingleActionInMessage } from '~/im/messageTypes/noticeMessages'
import { ageOf, type Person } from '../../people/Person'
import { wasHere } from '../../people/presence'
import type { World } from '../../world'
import type { StoredPost } from './allPosts'

/** Lets a person like a post. Its author is told, once for each person, however often they take it back. */
export function praise(world: World, post: StoredPost, fan: Person): void {
  post.likes.add(fan.id)
  wasHere(fan, world.now())
  if (post.authorId === fan.id || post.fans.has(fan.id)) return
  post.fans.add(fan.id)
  world.im.notice(post.authorId, 'praiseNoticeSender', praiseOf(world, post, fan))
}

/** The notice by which the author learns that somebody likes the post. */
export const praiseOf = (world: World, post: StoredPost, fan: Person, ago = 0) =>
  SingleActionInMessage.write(
    SingleActionInMessage.make({
      senderId: String(fan.id),
      createTime: world.now() - ago,
      sex: fan.sex,
      age: ageOf(fan, world.now()),
      nickname: fan.nickname,
      headPic: fan.headPic,
      targetUserId: fan.id,
      userId: post.authorId,
      postId: post.id,
      pic: post.pictures[0]?.pic ?? '',
      videoCover: post.film?.cover ?? '',
      content: post.content,
    }),
  )
