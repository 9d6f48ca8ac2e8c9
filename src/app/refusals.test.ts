import { expect, test, vi } from 'vitest'
import type { Fault } from '../../service/Faults'
import { enterApp, startWithService } from './testApp'

const { service, app } = await startWithService()
await enterApp(app, '13800000002')
const { toastQueue } = await import('~/ui/feedback/toast')

const page = new AbortController().signal

async function withdrawReport(signal = page) {
  const { revokeReport } = await import('~/settings/report/revokeReport')
  await revokeReport('1', signal)
}
const withdrawAndLeave = () => withdrawReport(AbortSignal.abort())

async function addPicture() {
  const { EditProfileNotifier } = await import('~/profile/edit/EditProfileNotifier')
  const { profileSaves } = await import('~/profile/edit/profileSaves')
  await new EditProfileNotifier(page).save(profileSaves.cover('user/cover/1/a.jpg', null))
}

async function askForPrices() {
  const { chooseCall } = await import('~/call/placing/chooseCall')
  await chooseCall({ userId: 8, source: 'Home', media: 'Video' })
}

/** As the dialog's button does. */
async function addGreeting() {
  const { guarded } = await import('~/core/guarded')
  const { quickReplies } = await import('~/chat/quickReplies/QuickReplyNotifier')
  await guarded(() => quickReplies().add('加我微信'))()
}

async function pullPosts() {
  const { postSquare } = await import('~/feed/state/PostSquareNotifier')
  const { hot } = postSquare().lists
  if (hot.state.items.length === 0) await hot.load()
  service.faults.next('social/post/list', { code: 400, message: '广场维护中' })
  await hot.refresh()
}

async function likePost() {
  const { postSquare } = await import('~/feed/state/PostSquareNotifier')
  const { praises } = await import('~/feed/state/praises')
  const [post = expect.fail()] = postSquare().lists.hot.state.items
  await praises().toggle({ ...post, hasPraise: false }, () => {})
}

async function openChat() {
  const { chatDetail } = await import('~/chat/state/chatDetail')
  const close = chatDetail('10006').subscribe(() => {})
  await vi.waitFor(() => expect(chatDetail('10006').state.isLoading).toBe(false))
  close()
}

/** As the app does at each start and return. */
async function showNews() {
  const { conversationList } = await import('~/im/conversations/ConversationListNotifier')
  await conversationList().loadChatHome()
}

async function pullChats() {
  const { conversationList } = await import('~/im/conversations/ConversationListNotifier')
  await conversationList().pull()
  await vi.waitFor(() => expect(toastQueue.enqueue).toHaveBeenCalled())
}

async function inviteToCall() {
  const { followOption } = await import('~/call/placing/followOption')
  const { NetCallPrice } = await import('~/call/models/NetCallPriceInfo')
  await followOption(NetCallPrice.make({ action: 'Invite' }), 8, { call: () => {}, signal: page })
}

/** Binds another number, and leaves the page before the answer. */
async function changeNumber() {
  const { BindPhoneNotifier } = await import('~/account/security/BindPhoneNotifier')
  const binding = new BindPhoneNotifier(true, AbortSignal.abort())
  binding.setPhone('13911112222')
  binding.setCode('1234')
  await binding.submitMobile()
}

/** Sends a request whose failure nobody catches, of which browsers tell the app. */
async function askAndForget() {
  const { feedApi } = await import('~/feed/feedApi')
  const reason = await feedApi.deletePost({ postId: 1 }).catch((error) => error)
  window.dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason }))
}

const REVOKE = 'social/friend/relation/report/revoke'
const COVER = 'user/acct/data/updateCover'
const PRICES = 'social/friend/netcall/priceV3'
test.each<[string, () => Promise<void>, Fault, string[]]>([
  [REVOKE, withdrawReport, { code: 400, message: '已处理' }, ['撤销失败: 已处理']],
  [REVOKE, withdrawAndLeave, { code: 400, message: '已处理' }, ['撤销失败: 已处理']],
  [REVOKE, withdrawReport, { code: 501, message: '已处理' }, ['已处理']],
  [REVOKE, withdrawReport, { code: 505, errorData: { content: '请先认证' } }, []],
  [REVOKE, withdrawReport, { broken: 'status' }, ['撤销失败: 服务器错误，请稍后重试']],
  [COVER, addPicture, { code: 1303, message: '图片违规' }, ['图片违规']],
  [COVER, addPicture, { code: 400, message: '图片违规' }, ['图片违规']],
  ['user/acct/info/changeMobile', changeNumber, { code: 400, message: '已换绑过' }, ['已换绑过']],
  ['social/post/deletePost', askAndForget, { code: 400, message: '动态不存在' }, ['动态不存在']],
  ['social/friend/quickReply/add', addGreeting, { code: 1307, message: '含有联系方式' }, ['含有联系方式']],
  ['nothing', pullPosts, { code: 400 }, ['广场维护中']],
  ['social/post/postPraise', likePost, { code: 400, message: '动态已删除' }, ['动态已删除']],
  ['social/friend/chat/basic', openChat, { code: 501, message: '对方已注销' }, ['对方已注销']],
  ['social/friend/chat/invite', inviteToCall, { code: 400, message: '对方不接受邀请' }, ['对方不接受邀请']],
  ['social/friend/chat/home', showNews, { code: 501, message: '消息维护中' }, []],
  ['social/friend/chat/home', pullChats, { code: 501, message: '消息维护中' }, ['消息维护中']],
  [PRICES, askForPrices, { code: 1001, message: '余额不足' }, ['余额不足']],
  [PRICES, askForPrices, { code: 1010, message: '{"type":"a"}' }, ['请求失败']],
])('why the service refuses %s is read once, whatever code it gives', async (path, ask, fault, words) => {
  const toast = vi.spyOn(toastQueue, 'enqueue')
  service.faults.next(path, fault)
  await ask()
  expect(toast.mock.calls.map(([text]) => text)).toEqual(words)
})
