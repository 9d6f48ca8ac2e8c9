import { perEdition } from '~/core/editions'
import { TabBar } from '~/ui/controls/TabBar'
import { TitleTabBar } from '~/ui/controls/TitleTabBar'

/** How the editions differ in what surrounds the posts of the square. */
export const squareLook = perEdition({
  common: {
    Tabs: TabBar,
    /** The main tab that must be open for the square to show a tab that was asked for; null when any may be. */
    asked: 'dynamic',
    /** Whether there is a second button for a new post, over the end of the lists. */
    hasPublishBar: true,
    /** The floating button for a circle: on which tabs it is shown, and how high. */
    entry: { tabs: ['hot', 'latest', 'friends'] as readonly string[], bottom: 90 },
    publish: { name: 'assets/images/dynamic_publish/icon_push_dynamic.png', width: 18 },
    /** The picture of the floating button over circles and own posts; null for a button with a plain plus sign. */
    add: null,
    /** The tabs that show no sign while they load more. */
    quietTabs: ['hot', 'latest'] as readonly string[],
  },
  nolo: {
    Tabs: TitleTabBar,
    asked: null,
    hasPublishBar: false,
    entry: { tabs: ['hot'] as readonly string[], bottom: 24 },
    publish: {
      name: 'packages/brand_nolo/assets/images/nolo_dynamic/icon_home_publish_state.png',
      width: 16,
    },
    add: 'packages/brand_nolo/assets/images/nolo_dynamic/icon_dynamic_add.png',
    quietTabs: [] as readonly string[],
  },
})
