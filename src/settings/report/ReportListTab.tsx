import { useState } from 'react'
import { startCallWithPriceSheet } from '~/call/public'
import { usePage } from '~/navigation/usePage'
import { openReportDetail } from '~/settings/public'
import { Button } from '~/ui/controls/Button'
import { PagedListView } from '~/ui/lists/PagedListView'
import { ReportCard } from './ReportCard'
import css from './ReportListTab.module.css'
import type { ReportRecord } from './reportApi'
import { type ReportListKind, reportList } from './reportList'
import { revokeReport } from './revokeReport'

export function ReportListTab({ kind }: { kind: ReportListKind }) {
  const { signal } = usePage()
  const [reports] = useState(() => reportList(kind, signal))
  const isMine = kind === 'MineReport'

  const openDetail = async ({ reportId }: ReportRecord) => {
    if (await openReportDetail(reportId)) await reports.reloadChanged()
  }
  const revoke = async ({ reportId }: ReportRecord) => {
    if (!reportId) return
    await revokeReport(reportId, signal)
    await reports.reloadChanged()
  }
  const contact = async ({ targetUserId, targetNickName, targetHeadPic }: ReportRecord) => {
    if (targetUserId === 0) return
    const called = await startCallWithPriceSheet({
      userId: targetUserId,
      nickname: targetNickName || `用户${targetUserId}`,
      headPic: targetHeadPic,
      source: 'Home',
      media: 'All',
      priceType: 'Report',
    })
    if (!called || signal.aborted) return
    reports.updateItems((one) => (one.targetUserId === targetUserId ? { ...one, isShowTag: false } : one))
  }
  return (
    <PagedListView
      list={reports}
      empty="暂无任何内容"
      end={null}
      padding={{ side: 14, top: 12, bottom: 'calc(12px + var(--safe-bottom))' }}
      gap={14}
    >
      {(report) => (
        <ReportCard
          report={report}
          title={report.statusName}
          onTap={isMine && report.reportId ? () => void openDetail(report) : undefined}
          action={
            report.operate && (
              <div className={css.action}>
                {report.isShowTag && !isMine && <p className={css.hint}>建议优先与对方沟通,协商撤销举报</p>}
                {isMine ? (
                  <Button height={30} className={css.button} action={() => revoke(report)}>
                    撤销举报
                  </Button>
                ) : (
                  <Button kind="outlined" height={30} className={css.button} action={() => contact(report)}>
                    沟通
                  </Button>
                )}
              </div>
            )
          }
        />
      )}
    </PagedListView>
  )
}
