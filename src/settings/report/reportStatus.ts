import type { ReportRecord } from './reportApi'

type Report = Pick<ReportRecord, 'status' | 'effect' | 'recoverId'>

const isOpen = ({ status }: Report) => ['Processing', 'Wait', 'Sober'].includes(status)
const isDone = ({ status, effect }: Report, wanted: string) => status === 'Done' && effect === wanted

/** Gives the number in the file name of the status's picture, and its colour. */
export function statusLook(report: Report): { picture: number; color: string } {
  if (isOpen(report)) return { picture: 3, color: 'var(--color-primary)' }
  if (isDone(report, 'Enable')) return { picture: 2, color: '#27ae60' }
  if (isDone(report, 'Disable')) return { picture: 1, color: '#ff8a00' }
  return { picture: 4, color: 'var(--color-text-faint)' }
}

export type ReportDetailAction = 'revoke' | 'recoverDetail' | 'appendEvidence'
export const actionLabels: Readonly<Record<ReportDetailAction, string>> = {
  revoke: '撤销举报',
  recoverDetail: '追回详情',
  appendEvidence: '补充举报证据',
}

/** Gives what the author of a report can do now; null for nothing. */
export function reportAction(report: Report): ReportDetailAction | null {
  if (isOpen(report)) return 'revoke'
  if (isDone(report, 'Enable')) return report.recoverId > 0 ? 'recoverDetail' : null
  return isDone(report, 'Disable') ? 'appendEvidence' : null
}
