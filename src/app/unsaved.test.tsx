// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { pageStack } from '~/navigation/navigation'
import { codeAt } from '~/navigation/pages'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { App } from './App'
import { registerFeatures } from './features'
import { registerMemberFeatures } from './registerFeature'

vi.mock('~/net/sendApiRequest', () => ({ sendApiRequest: async () => ({}) }))

beforeAll(async () => {
  installFakePlatform()
  await KeyValueStore.instance()
  registerFeatures()
  await registerMemberFeatures()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
  await codeAt('/settings')?.load()
})
beforeEach(() => {
  pageStack.go('/settings')
  render(<App />)
})
afterEach(cleanup)

test.each([
  ['/update-nickname?nickname=a', '昵称', '不保存'],
  ['/update-sign?sign=a', '交友心愿', '不保存'],
  ['/report-submit/8', '补充说明', '退出'],
  ['/ai-create', '昵称', '退出'],
  ['/publish-trend', '动态内容', '不保存'],
])('who turns back from %s is asked before he loses what he has written', async (location, field, lose) => {
  await codeAt(location.replace(/\?.*/, ''))?.load()
  await act(async () => void pageStack.push(location))
  const page = pageStack.top
  const input = await screen.findByLabelText(field)
  fireEvent.change(input, { target: { value: '写了很久' } })
  await act(async () => void pageStack.back())
  expect(pageStack.top).toBe(page)
  const button = await screen.findByRole('button', { name: lose })
  await act(async () => button.click())
  expect(pageStack.pages).not.toContain(page)
})
