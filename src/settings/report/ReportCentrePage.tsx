import { useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { usePageLoad } from '~/navigation/usePageLoad'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import css from './ReportCentrePage.module.css'
import { ReportListTab } from './ReportListTab'
import { ReportHome, reportApi } from './reportApi'

/** The reports by the user, the reports against the user, and the coins that were given back. */
export default function ReportCentrePage() {
  const [{ phase, data }] = usePageLoad(
    (page) => new AsyncNotifier((signal) => reportApi.queryReportHome({}, { signal }), page),
    null,
  )
  const { adList, hasRecover, reportUserTag } = data ?? ReportHome.missing
  const [selected, select] = useState(0)
  const hasNews = reportUserTag && selected !== 1
  const against = (
    <span className={css.tab} data-news={hasNews}>
      被人举报
    </span>
  )
  const pages = [
    () => <ReportListTab kind="MineReport" />,
    () => <ReportListTab kind="OtherReport" />,
    ...(hasRecover ? [() => <ReportListTab kind="CatchBack" />] : []),
  ]
  // Nothing is shown before the banner is known, which would push the reports away under the finger.
  if (phase === 'idle' || phase === 'loading') {
    return (
      <TitledPage grey title="举报中心">
        <StatusView kind="loading" />
      </TitledPage>
    )
  }
  return (
    <TitledPage grey title="举报中心">
      {adList.length > 0 && (
        <div className={css.banner}>
          <BannerCarouselView
            items={adList}
            picture={({ resUrl }) => resUrl}
            name={({ adTitle }) => adTitle || '活动'}
            onTap={({ touchType, touchValue }) => handleTouchAction(touchType, touchValue)}
            height={90}
          />
        </div>
      )}
      <TabBar
        className={css.tabs}
        tabs={['我的举报', against, ...(hasRecover ? ['追回金币'] : [])]}
        selected={selected}
        onSelect={select}
      />
      <TabPager selected={selected} onSelect={select} pages={pages} />
    </TitledPage>
  )
}
