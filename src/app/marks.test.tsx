// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, render, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { ChatProfileCard } from '~/chat/page/ChatProfileCard'
import { chatDetail } from '~/chat/state/chatDetail'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { VideoDatingCard } from '~/feed/dating/VideoDatingCard'
import { GridCard } from '~/home/cards/GridCard'
import { RowCard } from '~/home/cards/RowCard'
import type { ConversationPreview } from '~/im/decode/buildConversationPreview'
import { ConversationRow } from '~/im/views/ConversationRow'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { UserHomeBadges } from '~/profile/home/UserHomeBadges'
import { chatUser, homeCard, personalInfo } from '~/testing/people'
import { answers } from './testPages'

// In these tests users see with whom they have to do. Whoever pays to talk must not take a companion for a person, nor
// anybody else for the service.

interface Somebody {
  userId: number
  userType: string
  vip: boolean
}
const person = { userId: 8, userType: 'User', vip: true }
const companion = { userId: 1_000_000_001, userType: 'AIRobot', vip: true }
const official = { userId: 9, userType: 'Manager', vip: false }

beforeEach(() => userIdProvider.set(7))

/** Everything that can be read in a view, pictures included. */
async function wordsOf(view: ReactNode): Promise<string> {
  const page = { key: 'p', path: '/', signal: userScope.signal } as Page
  const { container, unmount } = render(<PageContext value={page}>{view}</PageContext>)
  await act(async () => {})
  const names = [...container.querySelectorAll('[alt], [aria-label]')].map(
    (element) => element.getAttribute('alt') ?? element.getAttribute('aria-label'),
  )
  const words = [container.textContent, ...names].join(' ')
  unmount()
  return words
}

const row = (somebody: Somebody) => {
  const conversation = { targetId: String(somebody.userId), unreadCount: 0 }
  const preview = { conversation, peer: chatUser(8, somebody), previewText: '' } as ConversationPreview
  const nothing = () => {}
  const taps = { onTap: nothing, onAvatarTap: nothing, onLongPress: nothing }
  return <ConversationRow {...taps} preview={preview} muted={false} draft={null} />
}
const badges = (somebody: Somebody) => <UserHomeBadges detail={personalInfo(somebody.userId, somebody)} />

test.each<[string, (somebody: Somebody) => ReactNode]>([
  ['the home list', (somebody) => <RowCard card={homeCard(8, somebody)} type="nearby" />],
  ['the grid of the home list', (somebody) => <GridCard card={homeCard(8, somebody)} />],
  ['video dating', (somebody) => <VideoDatingCard card={homeCard(8, somebody)} isPlaying={false} atOnce />],
  ['their home page', badges],
  ['the conversations', row],
])('a companion is known as one in %s, and no person is taken for one', async (_, view) => {
  expect(await wordsOf(view(companion))).toContain('AI')
  expect(await wordsOf(view(person))).not.toContain('AI')
})

test.each([
  ['the conversations', row],
  ['their home page', badges],
])("only the service's own people are called official in %s", async (_, view) => {
  expect(await wordsOf(view(official))).toContain('官方')
  expect(await wordsOf(view(person))).not.toContain('官方')
})

test('a chat with a companion says that a machine writes there', async () => {
  answers.set('basic', () => ({ user: {}, friendUser: {} }))
  const wordsAbout = async ({ userId }: Somebody) => {
    const chat = chatDetail(String(userId))
    chat.subscribe(() => {})
    await waitFor(() => expect(chat.state.detail).not.toBeNull())
    return wordsOf(<ChatProfileCard chat={chat} />)
  }
  expect(await wordsAbout(companion)).toContain('内容由AI生成')
  expect(await wordsAbout(person)).not.toContain('AI')
})
