import { readdirSync, readFileSync } from 'node:fs'
import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import * as account from '~/account/public'
import { openAiAudioCall } from '~/ai/public'
import { openPhoneCall } from '~/call/public'
import * as chat from '~/chat/public'
import { requestedMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { currentEdition } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import * as feed from '~/feed/public'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { contentOf } from '~/im/models/ChatMessage'
import { openWebView } from '~/media/public'
import { goMainTab } from '~/navigation/goMainTab'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { pageStack } from '~/navigation/navigation'
import { locationOf } from '~/navigation/Page'
import { allPages, findPage, readLocation } from '~/navigation/pages'
import { touchActionNames } from '~/navigation/touchActions'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { openPersonalHome } from '~/profile/public'
import { openReportSubmit } from '~/settings/public'
import { customContent, received } from '~/testing/messages'
import { layers } from '~/ui/layers'
import { openVipCenter } from '~/wallet/public'
import { registerFeatures } from './features'
import { registerMemberFeatures } from './registerFeature'

const phone = installFakePlatform()

beforeAll(async () => {
  await KeyValueStore.instance()
  registerFeatures()
  await registerMemberFeatures()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
})
beforeEach(() => {
  requestedMainTabProvider().set(null)
  requestedSubTabProvider().set(null)
  pageStack.go('/')
})

/** The result of an action: the page on top or the requested tab. */
function outcome(): unknown {
  const { top } = pageStack
  const tab = [requestedMainTabProvider().state, requestedSubTabProvider().state].filter(Boolean).join('/')
  if (tab) return `tab ${tab}`
  if (top && locationOf(top) !== '/')
    return top.extra === null ? locationOf(top) : [locationOf(top), top.extra]
  return null
}
const after = (type: string, value?: string | null, title?: string) => {
  handleTouchAction(type, value, title)
  return outcome()
}

describe('an action', () => {
  it.each<[string, string | null, unknown]>([
    ['Url', 'https://a.cn/?b=1&c=2', '/webview?url=https%3A%2F%2Fa.cn%2F%3Fb%3D1%26c%3D2&title=t'],
    ['H5', '', null],
    ['Url', 'javascript:alert(1)', null],
    ['WebView', 'data:text/html,x', null],
    ['OtherHomePage', ' 12 ', '/personal-home/12'],
    ['OpenUserCard', '12a', null],
    ['MineHomePage', null, '/personal-home/0'],
    ['HomeTown', '', '/edit-profile'],
    ['main_page', null, 'tab home'],
    ['Recommend', null, 'tab home/recommend'],
    ['Nearby', null, 'tab home/nearby'],
    ['Post', null, 'tab dynamic'],
    ['AudioMy', null, 'tab find'],
    ['Message', null, 'tab message'],
    ['UserCenter', null, 'tab mine'],
    ['打开私聊', 'u9', '/chat/u9'],
    ['PrivateChat', '../settings?x', '/chat/..%2Fsettings%3Fx'],
    ['PrivateChat', '', null],
    ['FriendNotice', null, '/system-message-list/friendNoticeSender'],
    ['RealHeadCheck', null, ['/real-people-auth', 'realHeadCheck']],
    ['RealName', null, ['/real-name-auth', 'realName']],
    [' Recharge ', null, '/recharge'],
    ['recharge', null, null],
    ['OpenVip', 'x', '/vip-center'],
    ['Report', '7', '/report-submit/7'],
    ['ReportDetail', ' r1 ', '/report-detail/r1'],
    ['ReportDetail', ' ', '/report-record'],
    ['MyPost', null, '/my-dynamic?isSelf=true'],
    ['PostDetail', '5', '/dynamic-detail/5'],
    ['PostDetail', '99999999999999999999', null],
    ['Marriage', null, '/fate-calculate'],
    ['Teenager', null, '/youth-mode?isEnabled=0'],
    ['BindPhoneNum', null, '/bind-phone'],
    ['Game', 'https://a.cn', null],
    ['', 'https://a.cn', '/webview?url=https%3A%2F%2Fa.cn&title=t'],
    ['Unknown', 'ftp://a.cn', null],
    ['constructor', 'x', null],
    ['', null, null],
  ])('%s with %s leads to %o', (type, value, expected) => {
    expect(after(type, value, 't')).toEqual(expected)
  })

  it('replaces the pages for "login"', () => {
    void pageStack.push('/settings')
    isLoggedInProvider.set(false)
    handleTouchAction('login')
    expect(pageStack.pages.map((page) => page.path)).toEqual(['/login'])
    isLoggedInProvider.set(true)
  })

  it('copies and shows texts', async () => {
    handleTouchAction('WeChat', ' wx1 ')
    expect(await phone.clipboard.read()).toBe('wx1')
    const before = layers.shown().length
    handleTouchAction('MessagePopup', '<b>hi</b>')
    expect(layers.shown()).toHaveLength(before + 1)
  })

  it('survives every name with any value', () => {
    expect(touchActionNames().length).toBeGreaterThan(0)
    for (const type of touchActionNames()) {
      for (const value of [
        null,
        '',
        ' ',
        '0',
        '-1',
        '1.5',
        '%E0%A4%A',
        '\ud800',
        'https://',
        'x'.repeat(1e5),
      ]) {
        pageStack.go('/')
        expect(() => handleTouchAction(type, value), `${type} ${value?.slice(0, 9)}`).not.toThrow()
      }
    }
  })
})

it("lets a peer's message lead only to places that speak for themselves, and the app's own lines anywhere", async () => {
  const words = 'https://stranger.example/'
  const linksOf = (touchType: string, touchValue: string, sent = false) => {
    const textStyles = JSON.stringify([{ el: '${a}', touchType, touchValue }])
    const context = { textTpl: '${a}', textParams: { a: '点击领取' }, textStyles, touchType, touchValue }
    const row = sent ? ({ senderUserId: '7', direction: 'send' } as const) : {}
    const extra = JSON.stringify({ extraAttribute: { simulate: true } })
    const message = received(customContent('SystemMessage', context), { ...row, extra })
    const template = contentOf(parseImMessage(message), 'SystemMessage')
    return [template!, ...template!.segments].filter((link) => link.touchType !== '')
  }
  await phone.clipboard.write('')
  const open = layers.shown().length
  const led = touchActionNames().filter((name) => {
    const links = [...linksOf(name, words), ...linksOf(name, '9')]
    for (const { touchType, touchValue } of links) handleTouchAction(touchType, touchValue)
    expect(pageStack.pages.map(locationOf).join()).not.toContain('stranger')
    return links.length > 0
  })
  expect([await phone.clipboard.read(), layers.shown().length - open]).toEqual(['', 0])
  expect(led).toEqual(expect.arrayContaining(['Recharge', 'RealHead', 'OtherHomePage']))
  const { web } = currentEdition().urls
  expect(linksOf('H5', `${web}service.html`)).toHaveLength(2)
  expect(linksOf('InviteRealHead', '')).toEqual([])
  for (const name of ['InviteRealHead', 'MessagePopup']) expect(linksOf(name, '', true)).toHaveLength(2)
})

describe('the openers of pages', () => {
  it('bring the page of a call back by no reload, which would start the call again', () => {
    pageStack.restore(['/', '/chat/1', '/phone-call'].map((location) => ({ key: location, location })))
    expect(pageStack.pages.map((page) => page.path)).toEqual(['/', '/chat/1'])
  })

  it.each<[string, () => unknown, unknown]>([
    ['a web page without a title', () => openWebView('http://a.cn'), '/webview?url=http%3A%2F%2Fa.cn&title='],
    ['a phone number', () => account.openBindPhone('138'), '/bind-phone?mobile=138'],
    ['no phone number', () => account.openBindPhone(' '), '/bind-phone'],
    ['no group', () => feed.openPublishTrend({ groupId: 0, groupName: '  ' }), '/publish-trend'],
    [
      'a group',
      () => feed.openPublishTrend({ groupId: 3, groupName: ' 猫&狗 ' }),
      `/publish-trend?groupId=3&groupName=${encodeURIComponent('猫&狗')}`,
    ],
    [
      'posts of another',
      () => feed.openMyDynamic({ userId: 4, nickname: 'A', isSelf: false }),
      '/my-dynamic?userId=4&nickname=A&isSelf=false',
    ],
    ['a report without texts', () => openReportSubmit(1, { initialDetail: '' }), '/report-submit/1'],
    [
      'a report with one',
      () => openReportSubmit(1, { initialReportType: 'ad', initialDetail: '' }),
      ['/report-submit/1', { initialReportType: 'ad' }],
    ],
    ['a VIP page', () => openVipCenter({ triggerType: 'a b' }), '/vip-center?triggerType=a%20b'],
    ['a chat', () => chat.openChat('1', { nickname: ' N ' }), '/chat/1?nickname=%20N%20'],
    ['a quote', () => chat.openChat('1', { quoteInfo: { id: 2 } }), ['/chat/1', { quoteInfo: { id: 2 } }]],
  ])('%s', (_, act, expected) => {
    act()
    expect(outcome()).toEqual(expected)
  })

  it.each([
    ['/chat/1', () => chat.openChat('1', { nickname: 'N' })],
    ['/publish-trend', () => feed.openPublishTrend({ groupId: 3 })],
    ['/phone-call', () => openPhoneCall()],
    ['/ai-audio-call', () => openAiAudioCall()],
    ['/personal-home/1', () => openPersonalHome(1)],
  ])('open %s anew in place of its copy below, and keep a half-written report between', (path, act) => {
    for (const location of [path, '/report-submit/1']) void pageStack.push(location)
    void act()
    expect(pageStack.pages.map((page) => page.path)).toEqual(['/', '/report-submit/1', path])
  })

  it('show a tab without closing the main page, and clean its address', () => {
    const main = pageStack.top
    goMainTab(' ')
    expect(outcome()).toBeNull()
    pageStack.go('/?tab=2')
    void pageStack.push('/settings')
    goMainTab('home', { subTab: ' nearby ' })
    expect(outcome()).toBe('tab home/nearby')
    expect(pageStack.pages).toHaveLength(1)
    expect(pageStack.top).toMatchObject({ key: main?.key, query: '' })
  })
})

it('leads every path to its own page', () => {
  expect(allPages().length).toBeGreaterThan(0)
  for (const page of allPages()) expect(findPage(page.path.replace(/:.*/, '1'))?.page).toBe(page)
  for (const path of ['/nowhere', '/chat', '/chat/1/2', '/settings/1'])
    expect(findPage(path), path).toBeNull()
  expect(findPage('')?.page.path).toBe('/')
})

it('has a page for every address in the code', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !/\.test\.|\btest[A-Z]/.test(file),
  )
  const addresses = files.flatMap((file) => {
    const paths = readFileSync(`src/${file}`, 'utf8').matchAll(/['"`](\/[a-z][\w-]*(?:\/[^'"`?]*)?)['"`?]/g)
    return [...paths].map(([, path = '']) => ({ path, file }))
  })
  // What lies beside the app.
  const others = /^\/(assets|config|map|ws)\//
  expect(addresses.length).toBeGreaterThan(100)
  expect(addresses.filter(({ path }) => !others.test(path) && !findPage(path))).toEqual([])
})

it.each<[string, unknown, object]>([
  ['/personal-home/12', null, { userId: 12 }],
  ['/personal-home/abc', null, { userId: 0 }],
  ['/chat/%E0%A4%A?nickname=%E5%B0%8F', null, { id: '%E0%A4%A', nickname: '小', quoteInfo: null }],
  ['/chat/a%2Fb', { quoteInfo: { id: 1 } }, { id: 'a/b', nickname: '', quoteInfo: { id: 1 } }],
  ['/system-message-list/praiseNoticeSender', null, { targetId: 'praiseNoticeSender' }],
  // A link must not show what a person has written as notices of the service.
  ['/system-message-list/8', null, { targetId: 'systemNoticeSender' }],
  ['/my-dynamic?isSelf=False&userId=x', null, { userId: null, nickname: '', isSelf: true }],
  ['/my-dynamic?isSelf=false', null, { userId: null, nickname: '', isSelf: false }],
  ['/feature-unavailable?feature=%20', null, { feature: '功能不可用' }],
  ['/contacts?title=', null, { title: '好友' }],
  [
    '/fill-information?needInviteCode=True',
    null,
    { needInviteCode: true, inviteCode: null, confirmSex: false },
  ],
  ['/?tabKey=%20&tab=2', null, { tabKey: null, tab: 2 }],
  ['/message-guide', 'text', { title: '消息设置', imageUrl: '' }],
  ['/message-guide', { title: 7, imageUrl: null }, { title: '7', imageUrl: '' }],
  ['/real-people-auth', 'somethingElse', { mode: 'realHead' }],
  ['/real-people-auth', 'realHeadCheck', { mode: 'realHeadCheck' }],
  ['/image-preview', ['a'], { images: [], initialIndex: 0, reportUserId: 0 }],
  [
    '/image-preview',
    { images: ['a', 1], initialIndex: 2, reportUserId: '9' },
    { images: ['a'], initialIndex: 2, reportUserId: 9 },
  ],
  ['/report-submit/3', { initialDetail: 'x' }, { userId: 3, initialReportType: null, initialDetail: 'x' }],
])('%s with %o', (location, extra, props) => {
  const [path = '', query = ''] = location.split('?')
  expect(readLocation(path, query, extra)).toEqual(props)
})
