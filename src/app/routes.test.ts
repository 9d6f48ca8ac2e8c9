import { expect, it } from 'vitest'
import { matchRoute, routes } from './routes'

const propsOf = (location: string, extra: unknown = null) => {
  const [path = '', query = ''] = location.split('?')
  return matchRoute(path, query, extra)?.props
}

it('leads every route to its own page', () => {
  expect(Object.keys(routes)).toHaveLength(67)
  for (const [page, { path }] of Object.entries(routes)) {
    expect(matchRoute(path.replace(/:.*/, '1'), '')?.page).toBe(page)
  }
  for (const path of ['/nowhere', '/chat', '/chat/1/2', '/settings/1', '']) {
    expect(matchRoute(path, '')?.page, path).toBe(path === '' ? 'rootTab' : undefined)
  }
})

it.each<[string, unknown, object]>([
  ['/personal-home/12', null, { userId: 12 }],
  ['/personal-home/abc', null, { userId: 0 }],
  ['/chat/%E0%A4%A?nickname=%E5%B0%8F', null, { id: '%E0%A4%A', nickname: '小', quoteInfo: null }],
  ['/chat/a%2Fb', { quoteInfo: { id: 1 } }, { id: 'a/b', nickname: '', quoteInfo: { id: 1 } }],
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
  expect(propsOf(location, extra)).toEqual(props)
})
