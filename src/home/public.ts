import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'

export const pages = {
  videoMatch: page('/video-match', { load: () => import('./page/VideoMatchPage'), feature: '视频匹配' }),
}

export const touchActions: TouchEffects = {
  main_page: () => goMainTab('home'),
  FriendHome: () => goMainTab('home'),
  Recommend: () => goMainTab('home', { subTab: 'recommend' }),
  Nearby: () => goMainTab('home', { subTab: 'nearby' }),
  VideoMatch: () => push('/video-match'),
}
