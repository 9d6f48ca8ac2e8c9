// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { callInSight } from '~/call/floating/callInSight'
import { receiveCall } from '~/call/incoming/receiveCall'
import { CallUser, NetCallBean } from '~/call/models/NetCallBean'
import { openPhoneCall, startCallWithPriceSheet } from '~/call/public'
import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { chatDetail } from '~/chat/state/chatDetail'
import { moments } from '~/core/moments'
import { isLoggedInProvider, userIdProvider, userTokenProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { Post } from '~/feed/models/Post'
import { imManager } from '~/im/connection/IMManager'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { conversationDraftOf } from '~/im/conversations/drafts'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { eventBus } from '~/im/events/eventBus'
import { publishServerEvent } from '~/im/events/serverEvents'
import { GlobalEventHandler } from '~/im/notices/GlobalEventHandler'
import { goMainTab } from '~/navigation/goMainTab'
import { pageStack, push } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { PersonalInfo } from '~/profile/home/PersonalInfo'
import { userHomePages } from '~/profile/home/UserHomePageNotifier'
import { ReportRecord } from '~/settings/report/reportApi'
import { received } from '~/testing/messages'
import { toastQueue } from '~/ui/feedback/toast'
import { closeTopLayer, layers } from '~/ui/layers'
import { isBuyingOver, showRechargeFastBottomSheet } from '~/wallet/public'
import { AppLifecycleObserver } from './start/AppLifecycleObserver'
import { answers, asked, drawApp, open, phone, tap } from './testPages'

// In these tests users do something on one of the app's real pages, and the other pages and the service learn of it.

const ME = 7
beforeEach(() => {
  userIdProvider.set(ME)
  userTokenProvider.set('t')
  isLoggedInProvider.set(true)
  asked.length = 0
  drawApp()
})

const names = () => asked.map(([name]) => name)

test('a post that is deleted on its page leaves the list below, and a new one comes in', async () => {
  const post = (postId: number, content: string) =>
    Post.write(Post.make({ postId, userId: ME, content, nickname: content }))
  const posts = [post(1, '看海'), post(2, '爬山')]
  answers.set('userPost', () => ({ postList: posts }))
  answers.set('postDetail', (body) => ({ post: posts[(body as { postId: number }).postId - 1] }))
  const list = await open(`/my-dynamic?userId=${ME}`)
  await tap('爬山的动态')
  await waitFor(() => expect(pageStack.top?.path).toBe('/dynamic-detail/2'))
  for (const answer of ['取消', '确定']) {
    await tap('更多')
    await tap('删除')
    expect(names()).not.toContain('deletePost')
    await tap(answer)
  }
  await waitFor(() => expect(pageStack.top).toBe(list))
  await waitFor(() => expect(screen.queryAllByText('爬山')).toEqual([]))
  expect(screen.queryAllByText('看海')).not.toEqual([])

  posts.unshift(post(4, '骑车'))
  await tap('发布动态')
  await act(async () => pageStack.close(pageStack.top?.key ?? '', true))
  await screen.findAllByText('骑车')
})

test('a price that the user unlocks on another page can be chosen as soon as they are back', async () => {
  const prices = [{ fee: 30 }]
  answers.set('settings', () => ({ msgFeeDetailList: prices }))
  onTestFinished(() => void answers.delete('settings'))
  await open('/fee-settings')
  await screen.findByText('30金币/条')
  await open('/about-us')
  prices.push({ fee: 60 })
  await act(async () => pageStack.pop())
  await tap(/^消息价格/)
  await screen.findByText('60金币/条')
})

test('the list of reports follows what the user does on the page of one, and otherwise stays as it is', async () => {
  let status: Partial<ReportRecord> = { status: 'Wait', statusName: '处理中', operate: true }
  const report = () => ReportRecord.write(ReportRecord.make({ reportId: 'r1', targetUserId: 8, ...status }))
  answers.set('creator', () => ({ list: [report()] }))
  answers.set('detail', report)
  answers.set('revoke', () => {
    status = { status: 'Revoke', statusName: '已撤销', operate: false }
  })
  onTestFinished(() => void answers.delete('detail'))
  const list = await open('/report-record')
  const look = async () => {
    await tap('处理中')
    await screen.findByText('举报信息')
  }
  const goBack = async () => {
    await act(async () => void pageStack.back())
    expect(pageStack.top).toBe(list)
  }
  await look()
  await goBack()
  expect(names().filter((name) => name === 'creator')).toHaveLength(1)
  await look()
  await tap('撤销举报')
  await waitFor(() => expect(names()).toContain('revoke'))
  await goBack()
  await screen.findByRole('button', { name: '已撤销' })

  // More evidence goes into a report of its own.
  status = { status: 'Done', effect: 'Disable', statusName: '未通过' }
  await tap('已撤销')
  await tap('补充举报证据')
  await waitFor(() => expect(pageStack.top?.path).toBe('/report-submit/8'))
  await act(async () => void pageStack.back())
  await goBack()
  await screen.findByRole('button', { name: '未通过' })
})

test('a like in a list reaches the service, and stands there at once', async () => {
  const post = Post.make({ postId: 5, userId: 8, nickname: '阿树', praiseNum: 2 })
  answers.set('userPost', () => ({ postList: [Post.write(post)] }))
  await open('/my-dynamic?userId=8')
  await tap('赞 2')
  const heart = screen.getByRole('button', { name: '赞 3' })
  expect(heart.getAttribute('aria-pressed')).toBe('true')
  expect(asked).toContainEqual(['postPraise', { postId: 5 }])
})

test('a chat that begins at a post quotes it, once: a reload brings no quote back that was sent or removed', async () => {
  answers.set('postDetail', () => ({
    post: Post.write(Post.make({ postId: 3, userId: 8, content: '去爬山' })),
  }))
  await open('/dynamic-detail/3')
  await tap('私聊')
  const quote = await screen.findByRole('button', { name: '取消引用' })
  expect([pageStack.top?.path, quote.textContent]).toEqual(['/chat/8', '去爬山'])
  expect(pageStack.top?.extra).not.toBeNull()
  await act(async () => quote.click())
  expect(pageStack.top?.extra).toBeNull()
})

test.each([
  ['/task-center', 'homeV2'],
  ['/?tabKey=mine', 'myInfo'],
  // On the page of the chat's settings the person can be blocked too.
  ['/chat-setting/8', 'detail'],
])('%s is up to date when the user comes back to it', async (location, question) => {
  const times = () => names().filter((name) => name === question).length
  await open(location)
  await waitFor(() => expect(times()).toBe(1))
  await open('/about-us')
  await act(async () => void pageStack.back())
  await waitFor(() => expect(times()).toBe(2))
})

test('one film of the square plays: that of the tab in sight, and none under another page', async () => {
  answers.set('list', (body) => {
    const name = (body as { postType: string }).postType
    const film = { postId: name.length, userId: 8, nickname: name, videoUrl: `https://a/${name}.mp4` }
    return { postList: [Post.write(Post.make(film))] }
  })
  const playing = () =>
    phone.video.alive.flatMap(({ loads, state }) =>
      state.playing ? loads.at(-1)?.match(/\w+(?=.mp4)/)?.[0] : [],
    )
  await act(async () => goMainTab('dynamic'))
  await waitFor(() => expect(playing()).toEqual(['Recom']))
  await tap('最新', 'tab')
  await waitFor(() => expect(playing()).toEqual(['New']))
  await tap('热门', 'tab')
  await waitFor(() => expect(playing()).toEqual(['Recom']))
  // The code of the page is still on its way.
  act(() => void pageStack.push('/message-guide'))
  expect(playing()).toEqual([])
  await act(async () => void pageStack.back())
  await waitFor(() => expect(playing()).toEqual(['Recom']))
})

test('a chat that begins at a home page greets nobody, nor is a greeting on offer after it', async () => {
  answers.set('homePage', () => PersonalInfo.write(PersonalInfo.make({ nickname: '阿树', greeted: false })))
  await open('/personal-home/8')
  await tap('聊天')
  await screen.findByLabelText('消息')
  expect([pageStack.top?.path, names().includes('chatUp')]).toEqual(['/chat/8', false])
  await act(async () =>
    eventBus.publish('messageChanged', { target: received('你好'), change: { sentStatus: 'sent' } }),
  )
  await act(async () => void pageStack.back())
  expect(userHomePages().of(8).detail?.greeted).toBe(true)
})

test('somebody who is blocked can be neither greeted nor written to until it is taken back', async () => {
  answers.set('homePage', () => PersonalInfo.write(PersonalInfo.make({ nickname: '阿树', greeted: false })))
  await open('/personal-home/8')
  const buttons = () =>
    ['搭讪', '聊天', '视频通话'].map((name) => screen.queryByRole('button', { name }) !== null)
  await waitFor(() => expect(buttons()).toEqual([true, true, true]))
  for (const answer of ['取消', '确定']) {
    await tap('更多')
    await tap('拉黑')
    expect(names()).not.toContain('black')
    await tap(answer)
  }
  await waitFor(() => expect(buttons()).toEqual([false, false, false]))
  await tap('更多')
  await tap('取消拉黑')
  await waitFor(() => expect(buttons()).toEqual([true, true, true]))

  await open('/chat-setting/8')
  for (const answer of ['取消', '确定']) {
    await tap(/^拉黑/)
    expect(names().filter((name) => name === 'black')).toHaveLength(1)
    await tap(answer)
  }
  await waitFor(() => expect(names().filter((name) => name === 'black')).toHaveLength(2))
  await act(async () => void pageStack.back())
  await waitFor(() => expect(buttons()).toEqual([false, false, false]))
})

const back = () => pageStack.back()
test.each<[string, string, (string | RegExp)[], string, leave: () => unknown, words?: string]>([
  ['greets somebody', '/personal-home/8', ['搭讪'], 'chatUp', back],
  [
    'greets somebody, goes on to another page',
    '/personal-home/8',
    ['搭讪'],
    'chatUp',
    () => push('/settings'),
  ],
  ['deletes a post', '/dynamic-detail/5', ['更多', '删除', '确定'], 'deletePost', back],
  ['blocks somebody', '/personal-home/8', ['更多', /^拉黑/, '确定'], 'black', back, '操作失败: 余额不足'],
  ['blocks a friend', '/chat-setting/8', [/^拉黑/, '确定'], 'black', back, '操作失败: 余额不足'],
  ['chooses a tag', '/update-interest-tag', ['爬山', '保存'], 'updateTag', back, '保存失败: 余额不足'],
  ['gives a WeChat id', '/update-wechat?wxNum=xiaoman2001', ['保存'], 'updateWx', back, '保存失败: 余额不足'],
])('whoever %s and leaves at once reads that it has failed', async (...row) => {
  const [, page, buttons, request, leave, words = '余额不足'] = row
  answers.set('homePage', () => PersonalInfo.write(PersonalInfo.make({ nickname: '阿树', greeted: false })))
  answers.set('postDetail', () => ({ post: Post.write(Post.make({ postId: 5, userId: ME })) }))
  answers.set('tagList', () => ({
    totalCount: 2,
    typeList: [{ typeName: '爱好', tagList: [{ tagId: 1, tagName: '爬山' }] }],
  }))
  let refuse = (_: Error) => {}
  answers.set(request, () => new Promise((_, reject) => (refuse = reject)))
  onTestFinished(() => void answers.delete(request))
  await open(page)
  for (const button of buttons) await tap(button)
  await waitFor(() => expect(names()).toContain(request))
  await act(async () => void leave())
  const toast = vi.spyOn(toastQueue, 'enqueue').mockReturnValue()
  await act(async () => refuse(new ApiError(1001, '余额不足')))
  expect(toast).toHaveBeenCalledExactlyOnceWith(words, expect.anything())
  expect(layers.shown().filter(({ leaving }) => !leaving)).toEqual([])
})

test('whoever has blocked somebody is asked whether to take it back, also before the details are there', async () => {
  let answer = (_: object) => {}
  const waits = () => new Promise((done) => (answer = done))
  onTestFinished(() => void answers.delete('detail'))
  const takesBack = async () => {
    await tap(/^拉黑/)
    expect(layers.shown()).toEqual([])
    await act(async () => answer({ blacklistSign: 'True' }))
    await screen.findByText('确定将对方移除黑名单吗？')
    await tap('取消')
  }
  answers.set('detail', waits)
  await open('/chat-setting/8')
  await takesBack()
  // The details are loaded anew after another page: somebody can be blocked there.
  answers.set('detail', () => ({}))
  await open('/chat-setting/9')
  await open('/personal-home/9')
  answers.set('detail', waits)
  await act(async () => void pageStack.back())
  await takesBack()

  answers.set('detail', () => Promise.reject(new Error('offline')))
  await open('/chat-setting/10')
  await tap(/^拉黑/)
  await tap('确定')
  await waitFor(() => expect(screen.getAllByText('已添加至黑名单')).toHaveLength(3))
  expect(asked).toContainEqual(['black', { friendId: 10 }])

  // Whoever wants to be rid of somebody doesn't wait for long.
  answers.set('detail', () => new Promise(() => {}))
  await open('/chat-setting/11')
  await tap(/^拉黑/)
  await screen.findByText(/^加入黑名单，/, undefined, { timeout: 5000 })
  await tap('取消')
})

test('a second tap while a call is being placed does not ring twice at the other side', async () => {
  const priceList = [{ action: 'Call', callType: 'Voice', title: '语音通话' }]
  answers.set('priceV3', () => ({ priceList }))
  let ring = (_call: object) => {}
  answers.set('create', () => new Promise((answer) => (ring = answer)))
  onTestFinished(() => {
    for (const name of ['priceV3', 'create']) answers.delete(name)
  })
  const call = () => startCallWithPriceSheet({ userId: 8, source: 'Chat', media: 'Voice' })
  const called = call()
  await tap(/语音通话/)
  await waitFor(() => expect(names()).toContain('create'))
  const isTold = () =>
    toastQueue.state?.visible === true && toastQueue.state.item.message === '正在呼叫对方，等待接通'
  await waitFor(() => expect(isTold()).toBe(true))
  const toast = vi.spyOn(toastQueue, 'enqueue')
  await act(async () => void call())
  await waitFor(() => expect(toast.mock.calls.flat()).toContain('正在呼叫对方，等待接通'))

  await act(async () => {
    ring(NetCallBean.write(NetCallBean.make({ callId: 72, channelId: 'c', token: 't' })))
    await called
  })
  expect(callProvider().state).toMatchObject({ phase: 'calling', callInfo: { callId: 72 } })
  expect([names(), isTold()]).toEqual([['priceV3', 'create'], false])
  await act(() => callProvider().hangUp())
})

test('a call for which an old app finds no code any more leads to a new start at once', async () => {
  await agoraService.release()
  const page = (code: string) => `<link id="app-code" href="/js/${code}.js"><div id="splash"></div>`
  document.head.innerHTML = page('old')
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(page('new')))
  vi.spyOn(phone, 'createRtcEngine').mockRejectedValue(new TypeError('Failed to fetch'))
  callInSight()
  callProvider().startOutgoingCall(NetCallBean.make({ callId: 73, channelId: 'c', token: 't' }), false)
  await open('/phone-call')
  await screen.findByText(/有新版本/)
  await tap('稍后')
  expect(pageStack.top?.path).toBe('/settings')
})

test('a double tap on the emojis opens them, and writes none', async () => {
  await open('/chat/8')
  await tap('表情')
  const field = screen.getByLabelText<HTMLTextAreaElement>('消息')
  const emoji = screen.getByRole('button', { name: '[微笑]' })
  fireEvent.click(emoji)
  expect(field.value).toBe('')
  await waitFor(() => {
    fireEvent.click(emoji)
    expect(field.value).toBe('[微笑]')
  })
})

test('a call that rings is left by its button alone, and then given up', async () => {
  const call = { callId: 70, channelId: 'c', token: 't', receiverInfo: CallUser.make({ userId: 8 }) }
  callInSight()
  callProvider().startOutgoingCall(NetCallBean.make(call), false)
  const page = await open('/phone-call')
  await act(async () => void pageStack.back())
  expect([pageStack.top, callProvider().state.phase]).toEqual([page, 'calling'])
  await tap('挂断')
  await waitFor(() => expect(names()).toContain('cancel'))
  expect(pageStack.top).not.toBe(page)
})

test.each([
  ['拒绝', 'refuse', 74],
  ['接听', 'accept', 75],
])(
  'a user who is called reads what the call costs them, and "%s" does that',
  async (answer, told, callId) => {
    const callerInfo = CallUser.make({ userId: 8, nickname: '阿树' })
    const call = { callId, channelId: 'c', token: 't', callType: 'Video', beans: 80, callerInfo }
    answers.set('info', () => NetCallBean.write(NetCallBean.make(call)))
    onTestFinished(() => void answers.delete('info'))
    await act(() => receiveCall(callId))
    await screen.findByText('视频聊天80金币/分钟')
    const isReady = () =>
      screen.getByRole('button', { name: answer }).getAttribute('aria-disabled') === 'false'
    await waitFor(() => expect(isReady()).toBe(true))
    await tap(answer)
    await waitFor(() => expect(names()).toContain(told))
    await act(() => callProvider().hangUp())
    expect(names().filter((name) => ['refuse', 'accept'].includes(name))).toEqual([told])
  },
)

test('the page of a call that comes in answers it, and warns of its end until the user has bought coins', async () => {
  const call = { callId: 71, channelId: 'c', token: 't', callerInfo: CallUser.make({ userId: 8 }) }
  callProvider().setIncomingCallInfo(NetCallBean.make(call), false)
  await open('/phone-call')
  await waitFor(() => expect(names()).toContain('accept'))

  await tap('静音')
  await tap('免提')
  expect(agoraService.state).toMatchObject({ muted: true, speakerOn: true })

  const buyOnPage = async (hasPaid: boolean) => {
    await tap('充值')
    await tap('更多充值金额')
    await waitFor(() => expect(pageStack.top?.path).toBe('/recharge'))
    await act(async () => pageStack.close(pageStack.top?.key ?? '', hasPaid))
    return screen.queryByText('余额不足，通话将在') !== null
  }
  act(() => void publishServerEvent('NetCallBalanceRemind', { callId: 71, duration: 60 }))
  expect([await buyOnPage(false), await buyOnPage(true)], 'is warned').toEqual([true, false])
  await act(() => callProvider().hangUp())
})

test('a call that ends takes its page along, whatever is still being sold on the pages below it', async () => {
  const call = { callId: 76, channelId: 'c', token: 't', callerInfo: CallUser.make({ userId: 8 }) }
  callInSight()
  void showRechargeFastBottomSheet()
  await screen.findByRole('dialog', { name: '选择充值金额' })
  callProvider().setIncomingCallInfo(NetCallBean.make(call), false)
  await open('/phone-call')
  await waitFor(() => expect(callProvider().state.phase).toBe('accepted'))
  act(() => void publishServerEvent('NetCallBalanceRemind', { callId: 76, duration: 60 }))
  await tap('充值')
  await tap('更多充值金额')
  await waitFor(() => expect(pageStack.top?.path).toBe('/recharge'))
  // The user comes back by the call's small window.
  await act(async () => openPhoneCall())
  expect(pageStack.top?.path).toBe('/phone-call')
  await act(() => callProvider().hangUp())
  expect(pageStack.top?.path).toBe('/recharge')

  // So does the page of a companion whose call has ended.
  await open('/ai-audio-call')
  await waitFor(() => expect(pageStack.top?.path).toBe('/recharge'))
})

test('a call is answered although the page of the last one is still open, where the user buys coins', async () => {
  const callerInfo = CallUser.make({ userId: 8, nickname: '阿树' })
  const call = (callId: number) => NetCallBean.make({ callId, channelId: 'c', token: 't', callerInfo })
  callInSight()
  callProvider().setIncomingCallInfo(call(77), false)
  const page = await open('/phone-call')
  await waitFor(() => expect(callProvider().state.phase).toBe('accepted'))
  act(() => void publishServerEvent('NetCallBalanceRemind', { callId: 77, duration: 60 }))
  await tap('充值')
  await act(() => callProvider().hangUp())
  expect(pageStack.top).toBe(page)

  answers.set('info', () => NetCallBean.write(call(78)))
  onTestFinished(() => void answers.delete('info'))
  await act(() => receiveCall(78))
  const button = () => screen.getAllByRole('button', { name: '接听' }).at(-1)
  await waitFor(() => expect(button()?.getAttribute('aria-disabled')).toBe('false'))
  await tap('接听')
  await waitFor(() =>
    expect(callProvider().state).toMatchObject({ phase: 'accepted', callInfo: { callId: 78 } }),
  )

  // The page goes once the user has done with buying.
  act(() => void publishServerEvent('NetCallBalanceRemind', { callId: 78, duration: 60 }))
  await tap('充值')
  await waitFor(() => expect(isBuyingOver('/phone-call')).toBe(true))
  await vi.dynamicImportSettled()
  await act(() => callProvider().hangUp())
  expect(pageStack.top?.path).toBe('/phone-call')
  await act(async () => void closeTopLayer())
  await waitFor(() => expect(pageStack.top?.path).not.toBe('/phone-call'))
})

test.each(['/personal-home/8', '/video-dating'])(
  'a free minute is no longer offered once it is used: %s',
  async (path) => {
    answers.set('homePage', () => ({ nickname: '阿树', freeTime: true }))
    answers.set('recommend', () => ({ list: [{ userId: 8, nickname: '阿树', freeTime: true }] }))
    const offers = () => screen.queryAllByAltText('免费').filter((one) => !one.closest('[inert]')).length
    await open(path)
    await waitFor(() => expect(offers()).toBe(1))
    const call = { callId: 73, receiverInfo: CallUser.make({ userId: 8 }), freeTimeLength: 60 }
    act(() => callProvider().startOutgoingCall(NetCallBean.make(call), true))
    expect(offers()).toBe(1)
    act(() => void publishServerEvent('NetCallAccept', { callId: 73 }))
    await waitFor(() => expect(offers()).toBe(0))
    await act(() => callProvider().hangUp())
  },
)

test('the notice of a new message leads to its chat', async () => {
  GlobalEventHandler.start({ signal: userScope.signal, restored: true })
  const message = parseImMessage(received('在吗', { targetId: '8', senderUserId: '8' }))
  act(() => void eventBus.publish('privateMessage', message))
  const notice = await screen.findByRole('button', { name: /在吗/ })
  await waitFor(() => expect(notice.getAttribute('aria-disabled')).toBe('false'))
  await tap(/在吗/)
  expect(pageStack.top?.path).toBe('/chat/8')
})

test('what a chat has to say waits until the user sees it', async () => {
  await open('/chat/8')
  await screen.findByLabelText('消息')
  await open('/about-us')
  const toast = vi.spyOn(toastQueue, 'enqueue')
  chatDetail('8').effects.push({ kind: 'rechargeScene', scene: 0 })
  expect(toast).not.toHaveBeenCalled()
  await act(async () => void pageStack.back())
  await screen.findByText('余额不足')
  await tap('关闭')
})

test('a chat is read while its page is in sight, not below another one', async () => {
  vi.spyOn(imManager, 'getHistoryMessages').mockResolvedValue([])
  const read = vi.spyOn(conversationList(), 'clearUnread')
  const comeBack = async () => {
    read.mockClear()
    await act(async () => phone.lifecycle.emit('paused', 'resumed'))
    return read.mock.calls
  }
  new AppLifecycleObserver({ start: vi.fn(), stop: vi.fn(), stopLater: vi.fn() })
  await open('/chat/8')
  await screen.findByLabelText('消息')
  expect(await comeBack()).toEqual([['8']])
  await open('/about-us')
  expect(await comeBack()).toEqual([])
  await act(async () => void pageStack.back())
  await waitFor(() => expect(read.mock.calls).toEqual([['8']]))
})

test('a companion who wants a card offers it over the chat', async () => {
  await open('/chat/1000000001')
  await screen.findByLabelText('消息')
  act(() => chatDetail('1000000001').effects.push({ kind: 'needAiChatPay' }))
  await screen.findByRole('dialog', { name: '畅聊卡' })
  await act(async () => layers.shown().forEach(({ id }) => void layers.close(id)))
})

test('a chat names the level of the two where its animation does not come', async () => {
  answers.set('basic', () => ({ user: {}, friendUser: {}, intimate: { intimateLevel: 4 } }))
  onTestFinished(() => void answers.delete('basic'))
  await open('/chat/8')
  await screen.findByText('Lv.4')
})

test('close friends see their calendar when they open their chat, not when they become close in it', async () => {
  const cp = (areClose: boolean) => answers.set('basic', () => ({ user: {}, friendUser: {}, cp: areClose }))
  answers.set('clockInfo', () => ({ clockMonth: '2026-6', monthList: ['2026-6'] }))
  cp(false)
  await open('/chat/8')
  await waitFor(() => expect(chatDetail('8').state.detail?.cp).toBe(false))
  cp(true)
  await act(() => moments.membershipChanged.run())
  await waitFor(() => expect(chatDetail('8').state.detail?.cp).toBe(true))
  await open('/chat/9')
  await screen.findByRole('dialog', { name: '打卡日历' })
  expect(asked.filter(([name]) => name === 'clockInfo')).toMatchObject([['clockInfo', { friendId: 9 }]])
  answers.delete('basic')
})

test('what is being written in a chat is kept as soon as the app is left', async () => {
  await open('/chat/8')
  fireEvent.change(await screen.findByLabelText('消息'), { target: { value: '写了一半' } })
  phone.lifecycle.emit('hidden')
  expect(conversationDraftOf('8')).toBe('写了一半')
  phone.lifecycle.emit('resumed')
})

test('a text that cannot be sent stays written', async () => {
  await open('/chat/8')
  const field = await screen.findByLabelText<HTMLTextAreaElement>('消息')
  fireEvent.change(field, { target: { value: '写了很久' } })
  const toast = vi.spyOn(toastQueue, 'enqueue')
  await tap('发送')
  expect([field.value, toast.mock.calls.length]).toEqual(['写了很久', 1])
})

test('a report that is being sent keeps its page until it is filed', async () => {
  let file = (_: object) => {}
  answers.set('reportTypeList', () => [{ itemName: '骚扰', itemValue: 'Harassment' }])
  answers.set('report', () => new Promise((done) => (file = done)))
  const form = await open('/report-submit/8')
  await tap('骚扰', 'radio')
  fireEvent.change(await screen.findByLabelText('补充说明'), { target: { value: '一直发广告' } })
  await tap('提交')
  await waitFor(() => expect(names()).toContain('report'))
  await tap('返回')
  expect([pageStack.top, screen.queryByText('退出此次编辑？')]).toEqual([form, null])
  await act(async () => file({}))
  await waitFor(() => expect(pageStack.top?.path).toBe('/settings'))
})

test('a link to a main tab shows it', async () => {
  await act(async () => goMainTab('message'))
  const tab = await screen.findByRole('button', { name: '消息' })
  await waitFor(() => expect(tab.getAttribute('aria-current')).toBe('page'))
})

test('the message tab tells how much is unread, also while it is open', async () => {
  vi.spyOn(imManager, 'getTotalUnreadCount').mockResolvedValue(3)
  await act(async () => goMainTab('message'))
  await act(() => conversationList().refreshUnreadCount())
  const [shown] = screen.getAllByRole('button', { current: 'page' })
  expect(shown?.textContent).toBe('3消息')
})

test('the sign of a missed call is there until the user has looked at their calls', async () => {
  answers.set('home', () => ({ callMark: 'True' }))
  const hasSign = () => conversationList().state.callRecordDot
  await act(async () => goMainTab('message'))
  await waitFor(() => expect(hasSign()).toBe(true))
  await tap(/^通话/, 'tab')
  expect(hasSign()).toBe(false)
})

test('a locked app is opened by the password alone', async () => {
  const enter = async (password: string, button: string) => {
    fireEvent.change(await screen.findByLabelText('密码'), { target: { value: password } })
    await tap(button)
  }
  const paths = () => pageStack.pages.map(({ path }) => path)
  await open('/youth-mode?isEnabled=0')
  await tap('开启青少年模式')
  await enter('1234', '下一步')
  await enter('1234', '确定')
  await tap('关闭青少年模式')
  screen.getByRole('button', { name: '确认关闭' }).focus()
  await enter('4321', '确认关闭')
  await screen.findByText('密码错误')
  expect(paths()).toEqual(['/youth-mode'])
  // The right password can simply be typed: its first digit takes the place of the wrong ones.
  const field = screen.getByLabelText<HTMLInputElement>('密码')
  expect([field.value, document.activeElement]).toEqual(['4321', field])
  fireEvent.change(field, { target: { value: '43211' } })
  expect(field.value).toBe('1')
  await enter('1234', '确认关闭')
  await waitFor(() => expect(paths()).toEqual(['/']))
})

test('a logout tells the service, and leads to the login', async () => {
  await tap('退出登录')
  await tap('确定')
  await waitFor(() => expect(pageStack.top?.path).toBe('/login'))
  expect(names()).toContain('logout')
})
