// @vitest-environment happy-dom
import { cleanup, fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { push } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import ReportDetailPage from './ReportDetailPage'
import { ReportListTab } from './ReportListTab'
import ReportSubmitPage from './ReportSubmitPage'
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

test('a report that was being written is there again after a reload, and gone once it is sent', async () => {
  world.answers.set('reportTypeList', () => [{ itemName: '诈骗', itemValue: 'Fraud' }])
  world.answers.set('creator', () => ({ list: [] }))
  world.answers.set('report', () => null)
  const draw = () => drawPage(<ReportSubmitPage userId={8} initialReportType={null} initialDetail={null} />)
  const words = () => screen.getByRole<HTMLTextAreaElement>('textbox', { name: '补充说明' })
  await draw()
  await tap('诈骗', 'radio')
  fireEvent.change(words(), { target: { value: '骗钱' } })
  await pass(1000)
  cleanup()
  await draw()
  expect(words().value).toBe('骗钱')
  await tap('提交')
  cleanup()
  await draw()
  expect(words().value).toBe('')
})

test('messages that were chosen as evidence go with the report', async () => {
  const reports: object[] = []
  world.answers.set('reportTypeList', () => [{ itemName: '诈骗', itemValue: 'Fraud' }])
  world.answers.set('report', (body) => void reports.push(body))
  await pass(1000)
  world.engine.receive({ targetId: '8', content: '转我五千' })
  await drawPage(<ReportSubmitPage userId={8} initialReportType="诈骗" initialDetail="骗钱" />)
  await tap(/^聊天证据/)
  await tap('全选')
  await tap('完成')
  await tap('提交')
  expect(JSON.stringify(reports)).toContain('转我五千')
})

test.each([
  ['was withdrawn', () => null],
  ['was withdrawn, though the answer is lost,', () => Promise.reject(new TransportError('receiveTimeout'))],
  ['has been decided meanwhile', () => Promise.reject(new ApiError(400, '举报已处理，无法撤销'))],
])('a report that %s stands there as the service has it now', async (_, answer) => {
  let statusName = '处理中'
  world.answers.set('creator', () => ({ list: [report({ statusName, operate: statusName === '处理中' })] }))
  world.answers.set('revoke', () => {
    statusName = '已结束'
    return answer()
  })
  await drawPage(<ReportListTab kind="MineReport" />)
  await tap('撤销举报')
  screen.getByRole('button', { name: '已结束' })
  expect(screen.queryByRole('button', { name: '撤销举报' })).toBeNull()
})
