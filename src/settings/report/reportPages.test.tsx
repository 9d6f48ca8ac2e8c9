// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { push } from '~/navigation/navigation'
import { drawPage, tap } from '~/testing/drawnPage'
import ReportDetailPage from './ReportDetailPage'
import { ReportListTab } from './ReportListTab'
import { ReportRecord } from './reportApi'

beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
})
const report = (fields: Partial<ReportRecord>) =>
  ReportRecord.write(
    ReportRecord.make({ reportId: 'r1', targetUserId: 8, reportType: '诈骗', detail: '让我转账', ...fields }),
  )

test('more evidence goes with a report that begins as the refused one', async () => {
  world.answers.set('detail', () => report({ status: 'Done', effect: 'Disable' }))
  await drawPage(<ReportDetailPage reportId="r1" />)
  await tap('补充举报证据')
  const start = { initialReportType: '诈骗', initialDetail: '让我转账' }
  expect(vi.mocked(push).mock.lastCall).toEqual(['/report-submit/8', start])
})

test('a report that was withdrawn stands there as the service has it now', async () => {
  let statusName = '处理中'
  world.answers.set('creator', () => ({ list: [report({ statusName, operate: statusName === '处理中' })] }))
  world.answers.set('revoke', () => {
    statusName = '已撤销'
  })
  await drawPage(<ReportListTab kind="MineReport" />)
  await tap('撤销举报')
  screen.getByRole('button', { name: '已撤销' })
  expect(screen.queryByRole('button', { name: '撤销举报' })).toBeNull()
})
