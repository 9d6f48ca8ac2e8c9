import { flag, int, type Kind, list, maybe, object, type RecordOf, record } from '~/core/record'
import { AdItem } from '~/im/models/ChatHomeInfo'
import { Post, PostGroupRef } from './Post'
import { PostGroup } from './PostGroup'

/** An answer without this field is followed by another page. */
const trueWhenMissing: Kind<boolean> = { ...flag(), missing: true }

export const PostListPage = record('PostListPage', {
  postList: maybe(list.strict(Post)),
  list: maybe(list.strict(Post)),
  hasMore: trueWhenMissing,
  offset: int(),
  adList: list.strict(AdItem),
  groupList: list.strict(PostGroup),
  overflowGroup: object(PostGroupRef),
})
export type PostListPage = RecordOf<typeof PostListPage>

/** Gives the posts of an answer, which come as `postList` or as `list`. */
export const postsOf = ({ postList, list }: PostListPage): readonly Post[] => postList ?? list ?? []
