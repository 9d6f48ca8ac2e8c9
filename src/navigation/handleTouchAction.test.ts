import { beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { requestedMainTabProvider, requestedSubTabProvider } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { layers } from '~/ui/layers'
import { actionHandlers } from './actionHandlers'
import { handleTouchAction, touchTypes } from './handleTouchAction'
import { pageStack } from './navigation'
import * as open from './openPages'
import { locationOf } from './Page'

const phone = installFakePlatform()
const handled = vi.fn()

beforeAll(async () => {
  await KeyValueStore.instance()
  for (const name of Object.keys(actionHandlers)) {
    Object.assign(actionHandlers, { [name]: (given: unknown) => handled(name, given) })
  }
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
})
beforeEach(() => {
  handled.mockClear()
  requestedMainTabProvider().set(null)
  requestedSubTabProvider().set(null)
  pageStack.go('/')
})

/** What an action has led to: the page on top, the tab asked for, or a call of a feature. */
function outcome(): unknown {
  const { top } = pageStack
  if (handled.mock.calls.length > 0) return handled.mock.calls[0]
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
    ['VoiceCallPrice', '88', ['startCallWithPriceSheet', { userId: 88, source: 'Chat', media: 'Voice' }]],
    ['VideoCall', 'x', null],
    ['AIChatPay', '3', ['showAiChatPaySheet', 3]],
    ['AIChatPay', '-3', null],
    ['ChargeRelation', 'r', ['showChargeRelationDialog', 'r']],
    ['downloadApk', 'https://a.cn/a.apk', ['downloadApk', 'https://a.cn/a.apk']],
    ['downloadApk', '', null],
    ['Game', 'https://a.cn', null],
    ['', 'https://a.cn', '/webview?url=https%3A%2F%2Fa.cn&title=t'],
    ['Unknown', 'ftp://a.cn', null],
    ['constructor', 'x', null],
    ['', null, null],
  ])('%s with %s leads to %o', (type, value, expected) => {
    expect(after(type, value, 't')).toEqual(expected)
  })

  it('replaces the pages for "login"', () => {
    pageStack.push('/settings')
    isLoggedInProvider.set(false)
    handleTouchAction('login')
    expect(pageStack.pages.map((page) => page.path)).toEqual(['/login'])
    isLoggedInProvider.set(true)
  })

  it('copies and shows texts', async () => {
    handleTouchAction('WeChat', ' wx1 ')
    expect(await phone.clipboard.read()).toBe('wx1')
    handleTouchAction('MessagePopup', '<b>hi</b>')
    expect(layers.shown()).toHaveLength(1)
  })

  it('survives every name with any value', () => {
    expect(touchTypes).toHaveLength(102)
    expect(new Set(touchTypes).size).toBe(102)
    for (const type of touchTypes) {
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

describe('the openers of pages', () => {
  it.each<[string, () => unknown, unknown]>([
    [
      'a web page without a title',
      () => open.openWebView('http://a.cn'),
      '/webview?url=http%3A%2F%2Fa.cn&title=',
    ],
    ['a phone number', () => open.openBindPhone('138'), '/bind-phone?mobile=138'],
    ['no phone number', () => open.openBindPhone(' '), '/bind-phone'],
    ['no group', () => open.openPublishTrend({ groupId: 0, groupName: '  ' }), '/publish-trend'],
    [
      'a group',
      () => open.openPublishTrend({ groupId: 3, groupName: ' 猫&狗 ' }),
      `/publish-trend?groupId=3&groupName=${encodeURIComponent('猫&狗')}`,
    ],
    [
      'posts of another',
      () => open.openMyDynamic({ userId: 4, nickname: 'A', isSelf: false }),
      '/my-dynamic?userId=4&nickname=A&isSelf=false',
    ],
    ['a report without texts', () => open.openReportSubmit(1, { initialDetail: '' }), '/report-submit/1'],
    [
      'a report with one',
      () => open.openReportSubmit(1, { initialReportType: 'ad', initialDetail: '' }),
      ['/report-submit/1', { initialReportType: 'ad' }],
    ],
    ['a VIP page', () => open.openVipCenter({ triggerType: 'a b' }), '/vip-center?triggerType=a%20b'],
    ['a chat', () => open.openChat('1', { nickname: ' N ' }), '/chat/1?nickname=%20N%20'],
    ['a quote', () => open.openChat('1', { quoteInfo: { id: 2 } }), ['/chat/1', { quoteInfo: { id: 2 } }]],
  ])('%s', (_, act, expected) => {
    act()
    expect(outcome()).toEqual(expected)
  })

  it('show a tab without closing the main page, and clean its address', () => {
    const main = pageStack.top
    open.goMainTab(' ')
    expect(outcome()).toBeNull()
    pageStack.go('/?tab=2')
    pageStack.push('/settings')
    open.goMainTab('home', { subTab: ' nearby ' })
    expect(outcome()).toBe('tab home/nearby')
    expect(pageStack.pages).toHaveLength(1)
    expect(pageStack.top).toMatchObject({ key: main?.key, query: '' })
  })
})
