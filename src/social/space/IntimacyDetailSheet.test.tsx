// @vitest-environment happy-dom
import { act, screen } from '@testing-library/react'
import { expect, onTestFinished, test } from 'vitest'
import { moments } from '~/core/moments'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { userCache } from '~/im/UserCacheManager'
import { drawPage, pass } from '~/testing/drawnPage'
import { chatUser } from '~/testing/people'
import { layers } from '~/ui/layers'
import { openFriendSpaceSheet } from './IntimacyDetailSheet'

test('the space names the friend although the service has not answered', async () => {
  await takePhone()
  await logIn()
  userCache().putUser('8', chatUser(8))
  await drawPage(null)
  await act(async () => void openFriendSpaceSheet(8, '', 4))
  await pass(500)
  expect(screen.getByText('用户8')).toBeDefined()
})

test('who comes back to the space after a call, or to the app, finds the tab that they read, with the news', async () => {
  await takePhone()
  await logIn()
  const news = ['你们成为了密友']
  const list = () => news.map((textTpl, at) => ({ momentId: at + 1, textTpl }))
  world.answers.set('moments', () => ({ list: list(), hasMore: false }))
  world.answers.set('info', () => ({ meetDays: 180 }))
  await drawPage(null)
  layers.setPage('the chat')
  onTestFinished(() => layers.setPage(null))
  await act(async () => void openFriendSpaceSheet(8, 'Task', 4))
  await act(async () => screen.getByRole('tab', { name: '动态' }).click())
  await pass(500)
  expect(screen.getByText('你们成为了密友')).toBeDefined()
  news.unshift('你们通话了5分钟')
  for (const page of ['a call', 'the chat']) await act(async () => layers.setPage(page))
  await pass(500)
  expect(screen.getByRole('tab', { name: '动态' }).getAttribute('aria-selected')).toBe('true')
  expect(screen.getByText('你们通话了5分钟')).toBeDefined()
  world.answers.set('info', () => ({ meetDays: 181 }))
  await act(async () => void moments.userBack.run())
  await pass(500)
  expect(screen.getByText('181')).toBeDefined()
})
