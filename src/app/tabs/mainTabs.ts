import { type ComponentType, useEffect } from 'react'
import { Code } from '~/core/Code'
import { perEdition } from '~/core/editions'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { pendingConversation } from '~/im/conversations/PendingConversationNotifier'
import type { LoadView } from '~/navigation/pages'
import { normalizeCdnUrl } from '~/net/cdn'
import { mineInfoProvider } from '~/profile/mine/MineInfoNotifier'
import { useWatch } from '~/ui/useWatch'

export interface TabBadge {
  readonly kind: 'number' | 'dot'
  /** A hook that gives the count, such as `() => useWatch(conversationList, (state) => state.unread)`. */
  readonly useCount: () => number
  readonly hiddenWhenSelected?: boolean
}

export interface MainTabSpec {
  readonly key: string
  readonly label: string
  /** The animation that plays once when the tab is selected. */
  readonly animation: string
  /** A picture of the animation's first frame, which is shown until the animation has loaded. */
  readonly icon: string
  readonly badge?: TabBadge
  /** A hook that gives the address of a picture, which replaces the icon while another tab is shown. */
  readonly usePicture?: () => string | null
  readonly code: Code<ComponentType>
}

const codeOf = (load: LoadView<object>) => new Code(async () => (await load()).default)
const tab = (load: LoadView<object>, spec: Omit<MainTabSpec, 'code'>): MainTabSpec => ({
  ...spec,
  code: codeOf(load),
})

const common: readonly MainTabSpec[] = [
  tab(() => import('~/home/page/HomePage'), {
    key: 'home',
    label: '交友',
    animation: 'assets/json/home.json',
    icon: 'assets/images/common/tab_home.png',
  }),
  tab(() => import('~/feed/square/PostSquarePage'), {
    key: 'dynamic',
    label: '动态',
    animation: 'assets/json/dynamic.json',
    icon: 'assets/images/common/tab_dynamic.png',
  }),
  tab(() => import('~/media/story/StoryTab'), {
    key: 'find',
    label: '音频',
    animation: 'assets/json/story.json',
    icon: 'assets/images/common/tab_story.png',
  }),
  tab(() => import('~/chat/message-tab/MessageTabPage'), {
    key: 'message',
    label: '消息',
    animation: 'assets/json/message.json',
    icon: 'assets/images/common/tab_message.png',
    badge: { kind: 'number', useCount: () => useWatch(conversationList, (state) => state.unreadTotal) },
    usePicture: () => normalizeCdnUrl(useWatch(pendingConversation) ?? '') || null,
  }),
  tab(() => import('~/profile/mine/MinePage'), {
    key: 'mine',
    label: '我的',
    animation: 'assets/json/mine.json',
    icon: 'assets/images/common/tab_mine.png',
  }),
]

/** The number of new visits to the user's page. The tab of the user's own page shows it before it is opened. */
function useNewVisits(): number {
  useEffect(() => void mineInfoProvider().loadIfNeeded(), [])
  return useWatch(
    mineInfoProvider,
    ({ data }) => data?.userDataTabList.find((one) => one.userDataTabType === 'Visit')?.addCount ?? 0,
  )
}

/** The second edition has fewer tabs, with icons of its own. */
const nolo: readonly MainTabSpec[] = common
  .filter(({ key }) => key !== 'find')
  .map((spec) => ({
    ...spec,
    animation: `packages/brand_nolo/${spec.animation}`,
    icon: `packages/brand_nolo/${spec.icon}`,
    ...(spec.key === 'home' && { code: codeOf(() => import('~/home/page/NoloHomePage')) }),
    ...(spec.key === 'mine' && {
      code: codeOf(() => import('~/profile/mine/NoloMinePage')),
      badge: { kind: 'dot', useCount: useNewVisits, hiddenWhenSelected: true },
    }),
  }))

/** The tabs of the current edition, from left to right. */
export const mainTabs = perEdition({ common, nolo })
