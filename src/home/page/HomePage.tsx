import { TabBar } from '~/ui/controls/TabBar'
import type { HomeLook } from './HomeLook'
import { HomeView } from './HomeView'

const look: HomeLook = {
  tabs: [
    { key: 'recommend', label: '推荐', list: 'nearby', nobody: '暂无附近用户' },
    { key: 'new_user', label: '在线', list: 'newUser', nobody: '暂无在线用户' },
  ],
  header: {
    title: { name: 'assets/images/friends/icon_home_top_title.webp', width: 80, height: 28, label: '交友' },
    height: 97,
    heightWithEntries: 204,
    heightOfTabs: 54,
    entry: { width: 90, height: 95 },
    Tabs: TabBar,
    filter: { name: 'assets/images/common/ic_home_filter.png', width: 13, height: 13 },
  },
  nobody: { name: 'assets/images/common/icon_no_data.png', width: 120, height: 120 },
  locationOff: { name: 'assets/images/friends/icon_location_not_open.png', width: 14, height: 16 },
  hasChatGuide: true,
  struckUpAt: 'top',
}

export default function HomePage() {
  return <HomeView look={look} />
}
