import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import type { JsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { pageStack } from '~/navigation/navigation'
import { locationOf } from '~/navigation/Page'
import { addTouchActions } from '~/navigation/touchActions'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { layers } from '~/ui/layers'
import { dispatchH5Action } from './dispatchH5Action'
import { webPageHandlers, webSheetHandlers } from './H5ActionHandlers'

const seen: unknown[] = []
const draft = { content: '灯会', imagePaths: ['local://poster.png'] }
let phone: FakePlatform

vi.mock('~/ui/feedback/toast', () => ({ showToast: (text: string) => void seen.push(text) }))
vi.mock('~/media/public', async (original) => ({
  ...(await original<typeof import('~/media/public')>()),
  showCommonShareSheet: async (...[relateId, type]: string[]) => {
    seen.push(`share ${type} ${relateId}`)
    return { shared: true, publishDraft: draft }
  },
  showInviteShareSheet: async (...[module, id]: (string | null)[]) =>
    void seen.push(`invite ${module} ${id}`),
}))
vi.mock('~/wallet/public', async (original) => ({
  ...(await original<typeof import('~/wallet/public')>()),
  showRechargeFastBottomSheet: async () => void seen.push('quick recharge'),
}))

beforeAll(async () => {
  phone = installFakePlatform({
    boxes: { user_data: { find_news_customer_url: 'https://help.cn/', session_id: 's' } },
  })
  await KeyValueStore.instance()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
  addTouchActions({ Party: (value) => void seen.push(`party ${value}`) })
})
beforeEach(() => {
  seen.length = 0
  phone.openedOutside.length = 0
  pageStack.go('/')
})

const owner = () => ({
  signal: new AbortController().signal,
  close: (result?: true) => void seen.push(`closed ${result}`),
  reload: () => void seen.push('reloaded'),
})

/** Gives what an action has led to: messages to the user, then the top page, then what was opened outside the app. */
async function outcome(
  handlers: typeof webPageHandlers,
  action: string | null,
  param: JsonMap | null,
  page = owner(),
): Promise<unknown[]> {
  dispatchH5Action({ action, param }, handlers(page), page.signal)
  await new Promise((resolve) => setTimeout(resolve))
  const { top } = pageStack
  const opened = top && locationOf(top) !== '/' ? [decodeURIComponent(locationOf(top)), top.extra] : []
  return [...seen, ...opened.filter(Boolean), ...phone.openedOutside]
}

const webPage = (url: string, title = '') => `/webview?url=${url}&title=${title}`

test.each<[string, JsonMap | null, unknown[], unknown[]?]>([
  ['close', null, ['closed undefined']],
  ['closeWebView', {}, ['closed undefined']],
  ['closeWebView', { type: 'recharge' }, ['充值成功', 'closed true'], ['closed undefined']],
  ['closeWebView', { type: 7 }, []],
  ['reloadWebView', null, ['reloaded'], []],
  ['jumpToRecharge', null, ['quick recharge'], ['/recharge']],
  ['jumpToQuickRecharge', null, ['quick recharge'], ['/recharge']],
  ['jumpToActivity', { url: 'https://a.cn/?b=1' }, [webPage('https://a.cn/?b=1')]],
  ['jumpToActivity', { url: 'javascript:alert(1)' }, []],
  ['jumpToActivity', {}, []],
  ['openUrlByBrowser', { url: 'https://a.cn/' }, ['https://a.cn/']],
  ['openUrlByBrowser', { url: 'tel:110' }, ['tel:110']],
  ['openUrlByBrowser', { url: 'intent://x#Intent;end' }, []],
  ['openUrlByBrowser', { url: 'javascript:alert(1)' }, []],
  ['openUrlByBrowser', { url: 'data:text/html,x' }, []],
  ['openUrlByBrowser', { url: 'file:///etc/passwd' }, []],
  [
    'commonShare',
    { shareKeyType: 'Activity', relateId: '7' },
    ['share Activity 7', '/publish-trend', draft],
    ['share Activity 7', 'reloaded', '/publish-trend', draft],
  ],
  [
    'commonShare',
    null,
    ['share  ', '/publish-trend', draft],
    ['share  ', 'reloaded', '/publish-trend', draft],
  ],
  ['commonShare', { relateId: 7 }, []],
  ['inviteFriend', {}, ['invite Invite null']],
  ['inviteFriend', { applyType: 'Party', shareKeyId: '7' }, ['invite Party 7']],
  ['openUserHomepage', { userId: 12 }, ['/personal-home/12']],
  ['openUserHomepage', { userId: '12' }, ['/personal-home/12']],
  ['openUserHomepage', { userId: 'abc' }, []],
  ['openKefuAlert', null, [webPage('https://help.cn/', '在线客服')], []],
  ['gotoRealHead', null, ['/real-people-auth', 'realHead']],
  ['gotoRealName', null, ['/real-name-auth', 'realName']],
  ['showAutoLoadReward', { sceneType: 'x' }, ['激励广告能力暂未接入'], []],
  ['openTouch', { touchType: 'Party', touchValue: '7' }, ['party 7']],
  ['downloadApk', { resUrl: 'http://a.cn/app.apk' }, ['安装包来源不受信任'], ['http://a.cn/app.apk']],
  ['downloadApk', {}, []],
  ['jumpToRoom', { roomId: '7' }, []],
  ['constructor', null, []],
  [null as unknown as string, null, []],
])('%s with %o', async (action, param, onPage, onSheet = onPage) => {
  expect(await outcome(webPageHandlers, action, param)).toEqual(onPage)
  seen.length = 0
  phone.openedOutside.length = 0
  pageStack.go('/')
  expect(await outcome(webSheetHandlers, action, param)).toEqual(onSheet)
})

test('a second tap opens no second sheet', async () => {
  const page = owner()
  const on = webPageHandlers(page)
  for (const action of ['inviteFriend', 'inviteFriend', 'commonShare', 'commonShare']) {
    dispatchH5Action({ action, param: null }, on, page.signal)
  }
  await new Promise((resolve) => setTimeout(resolve))
  expect(seen).toEqual(['invite Invite null', 'share  '])
})

test('a closed page starts nothing, and a package waits for the user', async () => {
  const gone = { ...owner(), signal: AbortSignal.abort() }
  expect(await outcome(webPageHandlers, 'openUserHomepage', { userId: 12 }, gone)).toEqual([])
  const { buildSettings } = await import('~/core/buildSettings')
  Object.assign(buildSettings, { apkHosts: ['packages.cn'] })
  const download = vi.fn(() => ({ enqueued: true }))
  phone.channels.answer('native_bridge', 'apk.download', download)
  await outcome(webPageHandlers, 'downloadApk', { url: 'https://packages.cn/app.apk' })
  expect([layers.shown().length, download.mock.calls.length]).toEqual([1, 0])
})
