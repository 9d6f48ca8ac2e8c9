import '~/call/testCall'

import { beforeEach, expect, test } from 'vitest'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { world } from '~/im/testMessaging'
import { callRecordList } from './CallRecordListNotifier'
import { CallRecordListInfo, SingleCallRecord } from './SingleCallRecord'

const PAGE = 20
/** The user's calls as the service knows them, the newest first, each with somebody else. */
let calls: number[]
beforeEach(() => {
  calls = Array.from({ length: 60 }, (_, i) => 60 - i)
  world.answers.set('list', (body) => {
    const { offset } = body as { offset: number }
    const list = calls
      .slice(offset, offset + PAGE)
      .map((friendId) => SingleCallRecord.make({ friendId, createTime: friendId }))
    return CallRecordListInfo.write(CallRecordListInfo.make({ list, hasMore: offset + PAGE < calls.length }))
  })
  world.answers.set('delete', (body) => {
    calls = calls.filter((id) => id !== (body as { friendId: number }).friendId)
  })
})

const shown = () => callRecordList().state.items.map(({ friendId }) => friendId)
const endCall = async (...friends: number[]) => {
  calls.unshift(...friends)
  await callRecordList().addNewest()
}

test('a call that ends comes on top, and the user stays in the rows that are loaded', async () => {
  const list = callRecordList()
  await list.load()
  await list.loadMore()
  await endCall(72, 71)
  expect(shown()).toEqual(calls.slice(0, 42))
  for (let page = 0; page < 2; page++) await list.loadMore()
  expect(shown()).toEqual(calls)
})

test('calls that the list has not loaded yet stay below', async () => {
  const list = callRecordList()
  await list.load()
  for (const friendId of [60, 50, 41]) await list.deleteFriendRecords(friendId)
  await endCall(71)
  expect(shown()).toEqual(calls.slice(0, 18))
  await list.loadMore()
  expect(shown()).toEqual(calls.slice(0, 37))
})

test('a list that has no call in common with the newest ones is loaded anew', async () => {
  const begun = calls.splice(0)
  await callRecordList().load()
  await endCall(71)
  expect(shown()).toEqual([71])
  await endCall(...begun.map((id) => id + 100))
  expect(shown()).toEqual(calls.slice(0, PAGE))
})

test('calls that are being loaded are no news, whatever the service has answered meanwhile', async () => {
  world.answers.set('home', () => ({ callMark: true }))
  const looking = callRecordList().load()
  await conversationList().loadChatHome()
  await looking
  expect(conversationList().state.callRecordDot).toBe(false)
})
