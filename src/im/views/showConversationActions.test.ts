// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { expect, test, vi } from 'vitest'
import * as sheet from '~/ui/dialogs/showActionSheet'
import * as dialog from '~/ui/dialogs/showConfirmDialog'
import { conversationList } from '../conversations/ConversationListNotifier'
import { logIn, pass, rows, takePhone, world } from '../testMessaging'
import { showConversationActions } from './showConversationActions'

test.each([
  ['the user confirms', true, 0],
  ['the user refuses', false, 1],
  ['the user turns back', undefined, 1],
])('a chat is deleted with all its messages only when %s', async (_, answer, left) => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  await pass(1000)
  world.engine.receive({ targetId: '8', content: '在吗' })
  await pass(1000)
  vi.spyOn(dialog, 'showConfirmDialog').mockResolvedValue(answer)
  vi.spyOn(sheet, 'showActionSheet').mockImplementation(async (actions) => {
    await actions.find(({ text }) => text.includes('删除'))?.action?.()
  })
  const [chat = expect.fail()] = conversationList().state.conversations
  await showConversationActions(chat)
  await pass(1000)
  expect([rows().length, world.engine.store.history('private', '8', 0, 9).length]).toEqual([left, left])
})
