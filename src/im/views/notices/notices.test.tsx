// @vitest-environment happy-dom
// Imported first: puts stand-ins in place of modules that the others load.
import '../../testMessaging'

import { beforeEach, expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { push } from '~/navigation/navigation'
import { addTouchActions } from '~/navigation/touchActions'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { customContent } from '~/testing/messages'
import { conversationList } from '../../conversations/ConversationListNotifier'
import { logIn, takePhone, world } from '../../testMessaging'
import SystemMessageListPage from './SystemMessageListPage'

const followed = vi.fn()
addTouchActions({ Recharge: followed })

beforeEach(async () => {
  await takePhone()
  await logIn()
  await pass(1000)
})

const friend = { friendId: '8', friendNickname: '阿树', relationChangeType: 'Friend' }
const action = { targetUserId: 8, userId: 7, postId: 5, nickname: '阿树', content: '晚霞', comment: '好看' }
const notice = { title: '充值优惠', body: '今天有礼', touchType: 'Recharge', touchValue: 'a' }

test.each([
  ['friendNoticeSender', 'FriendNotice', friend, /阿树/, '/personal-home/8'],
  ['friendNoticeSender', 'FriendNotice', friend, '私信', '/chat/8?nickname=%E9%98%BF%E6%A0%91'],
  ['praiseNoticeSender', 'PraiseNotice', action, /阿树/, '/personal-home/8'],
  ['praiseNoticeSender', 'PraiseNotice', action, '好看', '/dynamic-detail/5'],
  ['commentNoticeSender', 'CommentNotice', action, '晚霞', '/dynamic-detail/5'],
])('a notice of %s (%s) leads to what it tells of: %#', async (sender, type, context, name, location) => {
  world.engine.receive({ targetId: sender, content: customContent(type, context) })
  await pass(1000)
  await drawPage(<SystemMessageListPage targetId={sender} />)
  await tap(name)
  expect(vi.mocked(push).mock.lastCall?.[0]).toBe(location)
})

test("a notice of the service's starts what it offers", async () => {
  world.engine.receive({ targetId: 'systemNoticeSender', content: customContent('SystemNotice', notice) })
  await pass(1000)
  await drawPage(<SystemMessageListPage targetId="systemNoticeSender" />)
  await tap(/充值优惠/)
  expect(followed).toHaveBeenCalledWith('a', '充值优惠')
})

test('notices count as read while the user can see them', async () => {
  const tell = async () => {
    world.engine.receive({ targetId: 'systemNoticeSender', content: customContent('SystemNotice', notice) })
    await pass(1000)
    return conversationList().state.unreadTotal
  }
  expect(await tell()).toBe(1)
  await drawPage(<SystemMessageListPage targetId="systemNoticeSender" />)
  expect(await tell()).toBe(0)
  // One more comes while the last is being marked.
  const held = world.engine.hold('clearUnread')
  await tell()
  const told = tell()
  held.release()
  await told
  expect(conversationList().state.unreadTotal).toBe(0)
  setAppForeground(false)
  expect(await tell()).toBe(1)
  setAppForeground(true)
  await pass(1000)
  expect(conversationList().state.unreadTotal).toBe(0)
})
