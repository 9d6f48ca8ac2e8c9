import { perEdition } from '~/core/editions'
import { TabBar } from '~/ui/controls/TabBar'
import { TitleTabBar } from '~/ui/controls/TitleTabBar'

/** What the editions draw in different ways around the posts. */
export const squareLook = perEdition({
  common: {
    Tabs: TabBar,
    /** The main tab that must be shown when one of these tabs is asked for. */
    asked: 'dynamic',
    /** A second way to write a post, over the end of the lists. */
    hasPublishBar: true,
    /** The circle that floats over the posts: on which tabs, and how high. */
    entry: { tabs: ['hot', 'latest', 'friends'] as readonly string[], bottom: 90 },
    publish: { name: 'assets/images/dynamic_publish/icon_push_dynamic.png', width: 18 },
    /** The floating button of circles and own posts; the common edition draws it itself. */
    add: null,
    /** Only the list of friends says that it loads more. */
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
