// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import type { ConversationPreview } from '../decode/buildConversationPreview'
import { ChatUser } from '../models/ChatUser'
import { ConversationRow } from './ConversationRow'

test.each([
  [null, 100, '99+阿树刚刚在吗'],
  ['写了一半', 0, '阿树刚刚[草稿]写了一半'],
])('a row tells what is unread, and what the user has begun to write: %s', (draft, unreadCount, seen) => {
  installFakePlatform()
  const tapped: string[] = []
  const preview = {
    conversation: { targetId: '8', unreadCount },
    peer: ChatUser.make({ userId: 8, nickname: '阿树' }),
    previewText: '在吗',
  } as ConversationPreview
  const { container } = render(
    <ConversationRow
      {...{ preview, draft, muted: false }}
      onTap={() => tapped.push('chat')}
      onAvatarTap={() => tapped.push('home')}
      onLongPress={() => {}}
    />,
  )
  expect(container.textContent).toBe(seen)
  for (const button of screen.getAllByRole('button')) button.click()
  expect(tapped).toEqual(['home', 'chat'])
})
