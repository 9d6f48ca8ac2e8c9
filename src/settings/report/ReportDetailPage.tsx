import { useRef } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { currentEdition } from '~/core/editions'
import { openWebView } from '~/media/public'
import { useBack, usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { openReportSubmit } from '~/settings/public'
import { Button } from '~/ui/controls/Button'
import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { ReportCard } from './ReportCard'
import css from './ReportDetailPage.module.css'
import { type ReportRecord, reportApi } from './reportApi'
import { actionLabels, type ReportDetailAction, reportAction, statusLook } from './reportStatus'
import { revokeReport } from './revokeReport'

/**
 * Shows what has become of a report, and what its author can do now. Resolves with whether the author's reports may have
 * changed since.
 */
export default function ReportDetailPage({ reportId }: { reportId: string }) {
  const { signal, pop } = usePage()
  const mayHaveChanged = useRef(false)
  useBack(() => {
    pop(mayHaveChanged.current)
    return true
  })
  const [state, detail] = usePageLoad(
    (page) => new AsyncNotifier((load) => reportApi.queryReportDetail({ reportId }, { signal: load }), page),
    null,
  )
  const run = async (action: ReportDetailAction, report: ReportRecord) => {
    if (action === 'revoke') {
      await revokeReport(reportId, signal)
      mayHaveChanged.current = true
      await detail.load()
    } else if (action === 'recoverDetail') showToast('追回详情功能暂未接入')
    else if (report.targetUserId > 0) {
      mayHaveChanged.current = true
      void openReportSubmit(report.targetUserId, {
        initialReportType: report.reportType,
        initialDetail: report.detail,
      })
    } else showToast('举报对象信息异常')
  }
  return (
    <TitledPage grey title="举报详情">
      {state.phase === 'data' ? (
        <Detail report={state.data} run={(action) => run(action, state.data)} />
      ) : state.phase === 'error' ? (
        <StatusView kind="error" error={state.error} onButton={() => detail.refresh()} />
      ) : (
        <StatusView kind="loading" message="加载中.." />
      )}
    </TitledPage>
  )
}

interface DetailProps {
  report: ReportRecord
  run: (action: ReportDetailAction) => Promise<unknown>
}

function Detail({ report, run }: DetailProps) {
  const { picture, color } = statusLook(report)
  const action = reportAction(report)
  const { urls, brand } = currentEdition()
  return (
    <main className={css.column}>
      <section className={css.status}>
        <Asset
          name={`assets/images/mine/icon_report_status_${picture}.png`}
          width={30}
          height={30}
          fallback={<Icon name="info" size={24} color={color} />}
        />
        <div>
          <h2 className={css.name}>{report.statusName}</h2>
          {report.statusContent && <p className={css.content}>{report.statusContent}</p>}
          {action === 'appendEvidence' && (
            <button
              type="button"
              className={css.link}
              onClick={() => void openWebView(urls.web + brand.texts.reportProof, { title: '举证示例' })}
            >
              举证示例
              <Icon name="info" size={14} />
            </button>
          )}
        </div>
      </section>
      <ReportCard report={report} title="举报信息" />
      {action && (
        <Button wide height={49} className={css.action} action={() => run(action)}>
          {actionLabels[action]}
        </Button>
      )}
    </main>
  )
}
