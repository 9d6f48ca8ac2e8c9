// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Login } from '~/account/session/loginWork'
import { announceVerified } from '~/account/verification/announceVerified'
import { AiMyRobot } from '~/ai/models/AiHallRobot'
import { inCallProvider } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userTokenProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { homeInfoProvider } from '~/home/info/HomeInfoNotifier'
import { start as startHome } from '~/home/start'
import { openWebViewSheet } from '~/media/public'
import { pageStack } from '~/navigation/navigation'
import { codeAt } from '~/navigation/pages'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { toastQueue } from '~/ui/feedback/toast'
import { layers } from '~/ui/layers'
import { answers, drawApp, open, phone, tap } from './testPages'

// In these tests users lose nothing that they have written or chosen on a page, and no camera stays on.

beforeEach(drawApp)

test.each([
  ['/update-nickname?nickname=a', '昵称', '不保存'],
  ['/update-sign?sign=a', '交友心愿', '不保存'],
  ['/report-submit/8', '补充说明', '退出'],
  ['/ai-create', '昵称', '退出'],
  ['/publish-trend', '动态内容', '不保存'],
])(
  'a user who turns back from %s is asked before they lose what they have written',
  async (location, field, lose) => {
    const page = await open(location)
    const input = await screen.findByRole('textbox', { name: field })
    fireEvent.change(input, { target: { value: '写了很久' } })
    await act(async () => void pageStack.back())
    expect(pageStack.top).toBe(page)
    await screen.findByRole('button', { name: lose })
    // The back key is no answer. It closes the question, unless the user has to answer it.
    await act(async () => void pageStack.back())
    expect(pageStack.top).toBe(page)
    if (layers.shown().every(({ leaving }) => leaving)) await act(async () => void pageStack.back())
    await tap(lose)
    await waitFor(() => expect(pageStack.pages).not.toContain(page))
  },
)

test('whoever has made all companions that they may make is told before they fill in the form', async () => {
  const toast = vi.spyOn(toastQueue, 'enqueue')
  const robotList = [1, 2].map((n) => AiMyRobot.write(AiMyRobot.make({ robotId: 1_000_000_000 + n })))
  answers.set('myRobots', () => ({ maxRobotCnt: 2, robotList }))
  const page = await open('/ai-my')
  await screen.findByRole('heading', { name: '我的创建（2/2）' })
  await tap('创建人物')
  expect([pageStack.top, toast.mock.calls.map(([text]) => text)]).toEqual([page, ['最多创建2个人物']])
})

test('a WeChat number that the service refuses stays written, and is not told as saved', async () => {
  const toast = vi.spyOn(toastQueue, 'enqueue')
  answers.set('updateWx', () => {
    throw new ApiError(400, '格式不对')
  })
  const page = await open('/update-wechat?wxNum=island-8')
  await tap('保存')
  await waitFor(() => expect(toast.mock.calls.map(([text]) => text)).toEqual(['保存失败: 格式不对']))
  expect(pageStack.top).toBe(page)
})

test('a report that has not got through stays written, and can be sent again', async () => {
  const sent: object[] = []
  answers.set('reportTypeList', () => [{ itemName: '诈骗', itemValue: 'Fraud' }])
  answers.set('report', (body) => {
    if (sent.push(body) === 1) throw new TransportError('connectionError')
  })
  const page = await open('/report-submit/8')
  const detail = await screen.findByLabelText<HTMLTextAreaElement>('补充说明')
  fireEvent.click(screen.getByLabelText('诈骗'))
  fireEvent.change(detail, { target: { value: '让我转账' } })
  const submit = () => act(async () => screen.getByRole('button', { name: '提交' }).click())
  await submit()
  expect([pageStack.top === page, detail.value]).toEqual([true, '让我转账'])
  await submit()
  expect(pageStack.pages).not.toContain(page)
  const report = { userId: 8, reportType: 'Fraud', detail: '让我转账' }
  expect(sent).toEqual([report, report])
})

test('a report whose answer is lost is not filed twice', async () => {
  const filed: { reportId: string; targetUserId: number }[] = [{ reportId: '1', targetUserId: 8 }]
  answers.set('reportTypeList', () => [{ itemName: '诈骗', itemValue: 'Fraud' }])
  answers.set('creator', () => ({ list: [...filed] }))
  answers.set('report', () => {
    filed.push({ reportId: '2', targetUserId: 8 })
    throw new TransportError('receiveTimeout')
  })
  onTestFinished(() => void answers.delete('creator'))
  const page = await open('/report-submit/8')
  fireEvent.change(await screen.findByLabelText('补充说明'), { target: { value: '让我转账' } })
  fireEvent.click(screen.getByLabelText('诈骗'))
  await act(async () => screen.getByRole('button', { name: '提交' }).click())
  await waitFor(() => expect(pageStack.pages).not.toContain(page))
})

test('a report by somebody who has not proved their name leads to that, and stays written', async () => {
  answers.set('reportTypeList', () => [{ itemName: '诈骗', itemValue: 'Fraud' }])
  answers.set('report', () => {
    throw new ApiError(1130, '')
  })
  await open('/report-submit/8')
  const detail = await screen.findByLabelText<HTMLTextAreaElement>('补充说明')
  fireEvent.change(detail, { target: { value: '让我转账' } })
  await tap('诈骗', 'radio')
  await tap('提交')
  await tap('去认证')
  await waitFor(() => expect([pageStack.top?.path, detail.value]).toEqual(['/real-name-auth', '让我转账']))
})

test.each(['/auth-center', '/account-security', '/edit-profile'])(
  '%s shows a check of the name that the service has saved late',
  async (location) => {
    let hasRealName = false
    for (const name of ['RealInfo', 'security', 'editBasic'])
      answers.set(name, () => ({ hasRealName, realName: hasRealName }))
    await open(location)
    await waitFor(() => expect(screen.queryAllByText(/^(立即|未)认证$/)).not.toEqual([]))
    hasRealName = true
    act(announceVerified)
    await screen.findByText('已认证')
  },
)

test('the page of a face check whose result is saved late closes, as it does after any passed check', async () => {
  const [token, lost] = [() => ({ need: false }), () => Promise.reject(new TransportError('receiveTimeout'))]
  const steps = [token, lost]
  answers.set('v2', () => steps.shift()?.() ?? {})
  const page = await open('/real-people-auth')
  await tap('马上认证')
  await tap('同意')
  await waitFor(() => expect(steps).toEqual([]))
  expect(pageStack.top).toBe(page)
  await act(() => moments.networkBack.run())
  await waitFor(() => expect(pageStack.top?.path).toBe('/settings'))
})

test('the settings lead to the customer service that the own page names', async () => {
  answers.set('myInfo', () => ({ customerUrl: 'https://help.test/me' }))
  await open('/?tabKey=mine')
  await screen.findByText('客服中心')
  await tap('设置')
  await tap('联系客服')
  expect(pageStack.top?.path).toBe('/webview')
})

test('a foreign page in a sheet has a bar that names its host', async () => {
  await act(async () => void openWebViewSheet('https://stranger.example/gift'))
  const sheet = await screen.findByRole('dialog', { name: '网页' })
  await waitFor(() => expect(sheet.textContent).toContain('stranger.example'))
  await tap('关闭')
})

test.each([
  ['stays where the browser silences it', ['media-playback-while-not-visible'], '/phone-call', 1],
  ['is gone until the user is back where it would sound on', [], '/phone-call', 0],
  ['stays where the call lies elsewhere', [], '/recharge', 1],
])('during a call a web page in a sheet %s', async (_, features, above, left) => {
  Object.assign(document, { featurePolicy: { features: () => features } })
  const frames = () => document.querySelectorAll('iframe').length
  onTestFinished(() => layers.setPage(null))
  layers.setPage('the chat')
  await act(async () => void openWebViewSheet('https://stranger.example/game'))
  await waitFor(() => expect(frames()).toBe(1))
  act(() => inCallProvider.set(true))
  await act(async () => void pageStack.push(above))
  act(() => layers.setPage('above'))
  expect(frames()).toBe(left)
  act(() => inCallProvider.set(false))
  await act(async () => void pageStack.back())
  act(() => layers.setPage('the chat'))
  expect(frames()).toBe(1)
  await tap('关闭')
})

test('the mirror of the beauty settings has the camera until something lies over it', async () => {
  await open('/beauty-preview')
  await waitFor(() => expect(phone.cameraOn).toBe(true))
  await open('/about-us')
  expect(phone.cameraOn).toBe(false)
})

test('who has chosen a list stays there when the service names the first one only then', async () => {
  let answer: (info: object) => void = () => {}
  answers.set('info', () => new Promise((resolve) => (answer = resolve)))
  userTokenProvider.set('t')
  await KeyValueStore.current.write('session_id', 's')
  void homeInfoProvider().refresh()
  await codeAt('/')?.load()
  await act(async () => pageStack.go('/'))
  const online = await screen.findByRole('tab', { name: '在线' })
  await act(async () => online.click())
  await act(async () => answer({ defaultTab: 'recommend' }))
  expect([homeInfoProvider().state.phase, online.getAttribute('aria-selected')]).toEqual(['data', 'true'])
})

test('the list that the service shows first is there from the next start on, before it answers', async () => {
  answers.set('info', () => ({ defaultTab: 'new_user' }))
  userTokenProvider.set('t')
  await KeyValueStore.current.write('session_id', 's')
  startHome({ signal: userScope.signal } as Login)
  await waitFor(() => expect(homeInfoProvider().state.phase).toBe('data'))
  userScope.end()
  await codeAt('/')?.load()
  await act(async () => pageStack.go('/'))
  const online = await screen.findByRole('tab', { name: '在线' })
  expect(online.getAttribute('aria-selected')).toBe('true')
})

test.each([
  ['/update-nickname?nickname=a', '昵称', '保存', 'update'],
  ['/update-sign?sign=a', '交友心愿', '发布', 'update'],
  ['/update-wechat', '微信号', '保存', 'updateWx'],
])('a text of the profile whose answer was lost is saved: %s', async (location, field, button, request) => {
  const sent: unknown[] = []
  answers.set(request, (body) => {
    if (sent.push(body) === 1) throw new TransportError('receiveTimeout')
  })
  const page = await open(location)
  fireEvent.change(await screen.findByRole('textbox', { name: field }), { target: { value: 'xiaoman8' } })
  await tap(button)
  await waitFor(() => expect(pageStack.top).not.toBe(page))
  expect(sent).toEqual([sent[0], sent[0]])
})

test('a tap on the own profile before it has come opens what it names, with what stands there', async () => {
  let answer: (profile: object) => void = () => {}
  answers.set('editBasic', () => new Promise((resolve) => (answer = resolve)))
  await open('/edit-profile')
  const row = await screen.findByRole('button', { name: /昵称/ })
  await act(async () => row.click())
  expect(pageStack.top?.path).toBe('/edit-profile')
  await act(async () => answer({ nickname: '阿雪' }))
  expect([pageStack.top?.path, pageStack.top?.query]).toEqual([
    '/update-nickname',
    '?nickname=%E9%98%BF%E9%9B%AA',
  ])
})
