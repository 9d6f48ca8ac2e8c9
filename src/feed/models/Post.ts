import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { brief, upTo } from '~/core/upTo'

export const PostPicture = record('PostPicture', {
  /** The picture's address, which may tell its size: "?w=1080&h=1440". */
  pic: text.strict(),
  /** The picture shows the author, as was checked. */
  headRealPeople: flag(),
})
export type PostPicture = RecordOf<typeof PostPicture>

/** The circle that a post or a list points to. */
export const PostGroupRef = record('PostGroupRef', {
  groupId: int(),
  groupName: text.strict(),
  groupDesc: text.strict(),
  overflowImgUrl: text.strict(),
  /** "T": the description stands in an empty post as its hint. */
  defaultDescType: text.strict(),
})
export type PostGroupRef = RecordOf<typeof PostGroupRef>

export const Post = record('Post', {
  postId: int(),
  /** The author, whose data follow. */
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
  /** A date, or seconds or milliseconds since the epoch: see `parsePostTime`. */
  postTime: text(),
  readNum: int(),
  praiseNum: int(),
  /** The user likes it. */
  hasPraise: flag(),
  trendTopic: text.strict(),
  vip: flag(),
  commentNum: int(),
  nickColor: text.strict(),
  authMark: text.strict(),
  group: object(PostGroupRef),
  /** In place of the post the square shows this circle. */
  fixGroup: object(PostGroupRef),
})
export type Post = RecordOf<typeof Post>

export const PostDetail = record('PostDetail', { post: object(Post) })
export type PostDetail = RecordOf<typeof PostDetail>
