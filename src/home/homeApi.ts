import { post } from '~/net/endpoint'
import { SearchConfig } from './filter/SearchConfig'
import { HomeInfo } from './info/HomeInfo'
import { HomeListState } from './lists/HomeUserCard'
import { ChatUpResult } from './strikeUp/ChatUpResult'

export const homeApi = {
  requestHomeRecommend: post('social/friend/home/recommend', HomeListState).takes<{ offset: number }>(),
  requestHomeNewUsers: post('social/friend/home/newUserV2', HomeListState).takes<{ offset: number }>(),
  requestHomeNearby: post('social/friend/home/nearbyV2', HomeListState).takes<{
    offset: number
    lat?: number
    lng?: number
    province?: string
    city?: string
    district?: string
    hasPosition: 'True' | 'False'
  }>(),
  requestHomeInfo: post('social/friend/home/info', HomeInfo, { quiet: true }),
  requestSearchConfig: post('social/friend/home/searchConfig', SearchConfig),
  saveSearchConfig: post('social/friend/home/saveSearchConfig').takes<{
    minAge: number
    maxAge: number
  }>(),
  /** Pays for a first greeting. The caller tells the user of a failure. */
  requestChatUp: post('social/friend/chat/chatUp', ChatUpResult).takes<{
    friendId: string
  }>(),
}
