import { useEffect } from 'react'
import { openAuthCenter } from '~/account/public'
import { moments } from '~/core/moments'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { nameOfTouchAction } from '~/navigation/nameOfTouchAction'
import { useActive } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { PullToRefresh } from '~/ui/lists/PullToRefresh'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { useWatch } from '~/ui/useWatch'
import { openVipCenter } from '~/wallet/public'
import { MineFunctionCard } from './MineFunctionCard'
import { MineHeader } from './MineHeader'
import { mineInfoProvider } from './MineInfoNotifier'
import css from './MinePage.module.css'
import { MineServiceList } from './MineServiceList'
import { MineShortcutBar } from './MineShortcutBar'
import { MineVipCard } from './MineVipCard'
import { RealPersonBanner } from './RealPersonBanner'

export default function MinePage() {
  const { phase, data: info } = useWatch(mineInfoProvider)
  const active = useActive()
  // Loaded anew whenever the page comes back into sight: the pages that it leads to change what it shows.
  useEffect(() => {
    const info = mineInfoProvider()
    if (active) void (info.state.phase === 'data' ? info.load() : info.loadIfNeeded())
  }, [active])
  useEffect(() => {
    const load = () => mineInfoProvider().load()
    const stops = [moments.membershipChanged, moments.signedIn].map((moment) => moment.add(load))
    return () => {
      for (const stop of stops) stop()
    }
  }, [])

  if (phase === 'error') return <StatusView kind="error" onButton={() => mineInfoProvider().refresh()} />
  if (!info) return <StatusView kind="loading" message="加载中.." />

  const needsFaceCheck = info.userBasic?.sex === 'Female' && !info.userBasic.headRealPeople
  return (
    <PullToRefresh onRefresh={() => mineInfoProvider().load()} className={css.page}>
      <MineHeader user={info.userBasic} />
      <div className={css.blocks}>
        {needsFaceCheck ? (
          <RealPersonBanner onTap={() => void openAuthCenter()} />
        ) : (
          <MineVipCard vip={info.vipInfo} onTap={() => void openVipCenter()} />
        )}
        <MineShortcutBar visit={info.visitInfo} withdrawUrl={info.withdrawUrl} />
        <MineFunctionCard
          functions={info.functionList}
          activities={info.activityList}
          firstRecharge={info.firstRecharge}
        />
        <BannerCarouselView
          items={info.adList}
          picture={({ resUrl }) => resUrl}
          name={({ touchType }) => nameOfTouchAction(touchType)}
          onTap={({ touchType, touchValue }) => handleTouchAction(touchType, touchValue)}
          height="calc(90 / 390 * 100cqw)"
          turning={active}
        />
        <MineServiceList info={info} />
      </div>
    </PullToRefresh>
  )
}
