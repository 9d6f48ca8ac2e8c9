import { Post } from '~/feed/models/Post'
import type { Call } from '../../call'
import { ageOf } from '../../people/Person'
import type { StoredPost } from './allPosts'
import { circleOf, groupRefOf } from './groups'

/** A post as a user gets it, with its author. */
export function shownPost({ world, me }: Pick<Call, 'world' | 'me'>, post: StoredPost): Post {
  const author = world.person(post.authorId)
  const circle = circleOf(post.groupId)
  return Post.make({
    ...(author && {
      userId: author.id,
      nickname: author.nickname,
      headPic: author.headPic,
      age: ageOf(author, world.now()),
      marriageStatus: author.marriage,
      jobName: author.profession,
      sign: author.signature,
      headRealPeople: author.realPerson,
      vip: author.vip,
    }),
    postId: post.id,
    city: post.city,
    location: post.location,
    content: post.content,
    picList: post.pictures,
    videoUrl: post.film?.video ?? '',
    videoCover: post.film?.cover ?? '',
    postTime: String(post.time),
    readNum: post.reads,
    praiseNum: post.likes.size,
    hasPraise: post.likes.has(me.id),
    group: circle ? groupRefOf(circle) : null,
  })
}
