import { post } from '~/net/endpoint'
import { PostDetail } from './models/Post'
import { GroupDetail, PostGroupList } from './models/PostGroup'
import { PostListPage } from './models/PostListPage'

/** The lists of the post square: the latest posts, the recommended ones, and those of close friends. */
export type PostType = 'New' | 'Recom' | 'Intimate'

export const feedApi = {
  fetchPostList: post('social/post/list', PostListPage).takes<{ offset: number; postType?: PostType }>(),
  fetchPostDetail: post('social/post/postDetail', PostDetail).takes<{
    postId: number
  }>(),
  fetchUserPostList: post('social/post/userPost', PostListPage).takes<{ userId: number; offset: number }>(),
  fetchGroupDetail: post('social/group/detail', GroupDetail).takes<{ groupId: number }>(),
  fetchGroupPostList: post('social/group/postList', PostListPage).takes<{
    groupId: number
    offset: number
  }>(),
  /** The circles that a new post can belong to. */
  fetchGroupChoices: post('social/group/choose', PostGroupList),
  postPraise: post('social/post/postPraise').takes<{ postId: number }>(),
  cancelPraisePost: post('social/post/cancelPraisePost').takes<{ postId: number }>(),
  deletePost: post('social/post/deletePost').takes<{ postId: number }>(),
}
