import { goMainTab } from '~/navigation/goMainTab'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import type { TouchEffects } from '~/navigation/touchActions'
import { unbuilt } from '~/navigation/unbuilt'

export const pages = {
  videoMatch: page('/video-match', { load: unbuilt('视频匹配'), feature: '视频匹配' }),
}

export const touchActions: TouchEffects = {
  main_page: () => goMainTab('home'),
  FriendHome: () => goMainTab('home'),
  Recommend: () => goMainTab('home', { subTab: 'recommend' }),
  Nearby: () => goMainTab('home', { subTab: 'nearby' }),
  VideoMatch: () => push('/video-match'),
}
