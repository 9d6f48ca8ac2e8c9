import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { brief, upTo } from '~/core/upTo'

export const PostPicture = record('PostPicture', {
  /** The picture's address, which may tell its size: "?w=1080&h=1440". */
  pic: text.strict(),
  /** Whether the service has checked that the picture shows the author. */
  headRealPeople: flag(),
})
export type PostPicture = RecordOf<typeof PostPicture>

/** The circle that a post or a list points to. */
export const PostGroupRef = record('PostGroupRef', {
  groupId: int(),
  groupName: text.strict(),
  groupDesc: text.strict(),
  overflowImgUrl: text.strict(),
  /** "T" when an empty post shows the description as its hint. */
  defaultDescType: text.strict(),
})
export type PostGroupRef = RecordOf<typeof PostGroupRef>

export const Post = record('Post', {
  postId: int(),
  /** The id of the author; the next fields describe them. */
  userId: int(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  age: int(),
  city: brief(text.strict()),
  /** Where the post was written, as its author has named the place. */
  location: brief(text.strict()),
  marriageStatus: text.strict(),
  jobName: text.strict(),
  sign: brief(text.strict()),
  headRealPeople: flag(),
  content: upTo(1000, text.strict()),
  picList: list.strict(PostPicture),
  /** Empty for a post without a film. */
  videoUrl: text.strict(),
  videoCover: text.strict(),
  /** A date, or seconds or milliseconds since 1970; `parsePostTime` reads them all. */
  postTime: text(),
  readNum: int(),
  praiseNum: int(),
  /** Whether the user likes the post. */
  hasPraise: flag(),
  trendTopic: text.strict(),
  vip: flag(),
  commentNum: int(),
  nickColor: text.strict(),
  authMark: text.strict(),
  group: object(PostGroupRef),
  /** A circle that the post square shows in place of this post. */
  fixGroup: object(PostGroupRef),
})
export type Post = RecordOf<typeof Post>

export const PostDetail = record('PostDetail', { post: object(Post) })
export type PostDetail = RecordOf<typeof PostDetail>
