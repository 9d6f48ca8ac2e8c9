// @vitest-environment happy-dom
import { act, cleanup, configure, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import {
  isLoggedInProvider,
  sessionLoadedProvider,
  startupFinishedProvider,
  userTokenProvider,
} from '~/core/session'
import { homeInfoProvider } from '~/home/info/HomeInfoNotifier'
import { pageStack } from '~/navigation/navigation'
import { codeAt } from '~/navigation/pages'
import { TransportError } from '~/net/TransportError'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { App } from './App'
import { registerFeatures } from './features'
import { registerMemberFeatures } from './registerFeature'

// The app's real pages, one over the other: what somebody has written is not lost, and no camera stays on.

/** The service's answers, by the last word of the path; all others are empty. */
const answers = vi.hoisted(() => new Map<string, (body: object) => unknown>())
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: object }) =>
    answers.get(path.split('/').at(-1) ?? '')?.(body) ?? {},
}))

// A busy machine takes its time.
configure({ asyncUtilTimeout: 10_000 })

let phone: FakePlatform
beforeAll(async () => {
  // Nobody has the pictures and animations here.
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  phone = installFakePlatform()
  await KeyValueStore.instance()
  registerFeatures()
  await registerMemberFeatures()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
  await codeAt('/settings')?.load()
})
beforeEach(() => {
  pageStack.go('/settings')
  render(<App />)
})
afterEach(cleanup)

/** Opens a page once its code is there. */
async function open(location: string) {
  await codeAt(location.replace(/\?.*/, ''))?.load()
  await act(async () => void pageStack.push(location))
  return pageStack.top
}

test.each([
  ['/update-nickname?nickname=a', '昵称', '不保存'],
  ['/update-sign?sign=a', '交友心愿', '不保存'],
  ['/report-submit/8', '补充说明', '退出'],
  ['/ai-create', '昵称', '退出'],
  ['/publish-trend', '动态内容', '不保存'],
])('who turns back from %s is asked before he loses what he has written', async (location, field, lose) => {
  const page = await open(location)
  const input = await screen.findByLabelText(field)
  fireEvent.change(input, { target: { value: '写了很久' } })
  await act(async () => void pageStack.back())
  expect(pageStack.top).toBe(page)
  const button = await screen.findByRole('button', { name: lose })
  await act(async () => button.click())
  expect(pageStack.pages).not.toContain(page)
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
