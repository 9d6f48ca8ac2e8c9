import { TitleTabBar } from '~/ui/controls/TitleTabBar'
import type { HomeLook } from './HomeLook'
import { HomeView } from './HomeView'

const brand = (name: string) => `packages/brand_nolo/assets/images/${name}`

const look: HomeLook = {
  tabs: [
    { key: 'nearby', label: '推荐', list: 'nearby', nobody: '暂无数据' },
    { key: 'new_user', label: '在线', list: 'newUser', nobody: '暂无数据' },
  ],
  header: {
    title: null,
    height: 70,
    heightWithEntries: 190,
    heightOfTabs: 54,
    entry: { width: 105, height: 120 },
    Tabs: TitleTabBar,
    filter: { name: brand('nolo_home/icon_home_filter.png'), width: 20, height: 20 },
  },
  nobody: { name: brand('nolo_home/icon_no_data_01.png'), width: 60, height: 60 },
  locationOff: { name: brand('nolo_home/icon_location_not_open.png'), width: 16, height: 16 },
  hasChatGuide: false,
  struckUpAt: 'bottom',
}

export default function NoloHomePage() {
  return <HomeView look={look} />
}
