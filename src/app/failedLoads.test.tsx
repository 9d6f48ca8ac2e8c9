// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, screen } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { openAiCallSheet } from '~/ai/call/openAiCallSheet'
import { ApiError } from '~/net/ApiError'
import { showRechargeFastBottomSheet } from '~/wallet/public'
import { answers, drawApp, open } from './testPages'

beforeEach(drawApp)

const packages = { beans: 5, tplList: [{ tplId: 1, beans: 60, money: 6 }] }
const tasks = { typeList: [{ taskTypeName: '每日任务', taskList: [{ taskName: '签到' }] }] }
const types = [{ itemName: '诈骗', itemValue: 'Fraud' }]
const sheet = () => act(async () => void showRechargeFastBottomSheet())
const prices = { priceList: [{ title: '语音通话' }] }
const aiCall = () => act(async () => void openAiCallSheet(1_000_000_001))

test.each<[string, () => Promise<unknown>, request: string, answer: object, again: RegExp, wanted: string]>([
  ['call a companion', aiCall, 'price', prices, /点击重试/, '语音通话'],
  ['buy coins', () => open('/recharge'), 'info', packages, /重新加载/, '¥ 6'],
  ['buy coins in a chat', sheet, 'recom', packages, /重新加载/, '¥ 6'],
  ['see their tasks', () => open('/task-center'), 'homeV2', tasks, /重新加载/, '每日任务'],
  ['report somebody', () => open('/report-submit/8'), 'reportTypeList', types, /点击重试/, '诈骗'],
])('who wants to %s reads why the service gives nothing, and can ask again', async (_, start, ...rest) => {
  const [request, answer, again, wanted] = rest
  answers.set(request, () => {
    throw new ApiError(400, '系统繁忙')
  })
  await start()
  const button = await screen.findByRole('button', { name: again })
  expect(screen.getAllByText(/系统繁忙/).length).toBeGreaterThan(0)
  expect(screen.queryByText(wanted)).toBeNull()
  answers.set(request, () => answer)
  await act(async () => button.click())
  await screen.findByText(wanted)
})
