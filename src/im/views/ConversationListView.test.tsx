// @vitest-environment happy-dom
// Imported first: puts stand-ins in place of modules that the others load.
import '../testMessaging'

import { expect, test, vi } from 'vitest'
import { push } from '~/navigation/navigation'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { stubSizes } from '~/testing/stubSizes'
import { logIn, takePhone, world } from '../testMessaging'
import { ConversationListView } from './ConversationListView'

test('the row of a notice sender opens its notices, not a chat', async () => {
  stubSizes()
  await takePhone()
  await logIn()
  await pass(1000)
  world.engine.receive({ targetId: 'systemNoticeSender', content: '在吗' })
  await pass(1000)
  await drawPage(<ConversationListView />)
  await tap(/^系统通知/)
  expect(vi.mocked(push).mock.lastCall?.[0]).toBe('/system-message-list/systemNoticeSender')
})
