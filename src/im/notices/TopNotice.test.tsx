// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentMainTabProvider, teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pass } from '~/testing/drawnPage'
import { AppFrame } from '~/ui/AppFrame'
import { showTopNotice } from './TopNotice'

beforeEach(async () => {
  vi.useFakeTimers()
  installFakePlatform()
  await KeyValueStore.instance()
  for (const state of [startupFinishedProvider, sessionLoadedProvider, isLoggedInProvider]) state.set(true)
  pageStack.go('/')
  render(<AppFrame>{null}</AppFrame>)
  return async () => {
    userScope.end()
    // What was said is gone then.
    await pass(10_000)
    vi.useRealTimers()
  }
})

const notice = () => screen.queryByRole('button')?.textContent ?? null
const isSaid = (text: string) =>
  screen.getAllByRole('status').some((region) => region.textContent?.includes(text))
const show = (title: string) => act(async () => showTopNotice({ title, text: '在吗' }))

test.each<[string, (notice: HTMLElement) => void, (notice: HTMLElement) => void]>([
  ['it has the focus', (it) => it.focus(), (it) => it.blur()],
  ['somebody holds it', (it) => fireEvent.pointerDown(it), (it) => fireEvent.pointerUp(it)],
])('a notice is said, goes by itself, and stays while %s', async (_, hold, leave) => {
  await show('阿树')
  expect(isSaid('阿树：在吗')).toBe(true)
  await act(async () => hold(screen.getByRole('button')))
  await pass(10_000)
  // A newer notice waits, but screen readers say it at once.
  await show('小满')
  expect(isSaid('小满：在吗')).toBe(true)
  expect(notice()).toBe('阿树在吗')
  await act(async () => leave(screen.getByRole('button')))
  await pass(4300)
  expect(notice()).toBe('小满在吗')
  await pass(4300)
  expect(notice()).toBe(null)
  expect(isSaid('小满：在吗')).toBe(false)
})

const write = (from: string, text = '在吗', onTap?: () => void) =>
  act(async () => showTopNotice({ from, title: from, text, onTap }))

test('while people write without a pause, a notice has its time and leaves room for taps on the page', async () => {
  const seen: (string | null)[] = []
  for (let second = 0; second < 14; second++) {
    await write('阿树', `${second}`)
    await write('小满', `${second}`)
    expect(isSaid(`小满：${second}`)).toBe(true)
    await pass(500)
    seen.push(notice())
    await pass(500)
  }
  const free = [null, null, null]
  expect(seen).toEqual([
    ...['阿树0', '阿树1', '阿树2', '阿树3', ...free],
    ...['小满7', '小满8', '小满9', '小满10', ...free],
  ])
})

test('a notice of the service comes at once, and no message takes its place', async () => {
  await write('阿树')
  await write('小满')
  await show('活动')
  expect(notice()).toBe('活动在吗')
  await pass(4300)
  await show('升级')
  await write('阿树')
  expect(notice()).toBe('升级在吗')
  await pass(6900)
  expect(notice()).toBe(null)
  await pass(300)
  expect(notice()).toBe('阿树在吗')
})

test.each<[string, () => void]>([
  ['opened a chat', () => ['/chat/8', '/'].forEach((path) => void pageStack.go(path))],
  [
    'opened the message tab',
    () => ['message', 'home'].forEach((tab) => void currentMainTabProvider().set(tab)),
  ],
  ['locked the app', () => teenagerModeState().set({ enabled: true, page: 'teenagerPage' })],
  ['logged out', () => userScope.end()],
])('nothing that waits is told of after the user has %s', async (_, leave) => {
  await write('阿树')
  await write('小满')
  await act(async () => fireEvent.pointerDown(screen.getByRole('button')))
  await show('活动')
  await act(async () => leave())
  await pass(300)
  expect(notice()).toBe(null)
  await pass(3500)
  expect(notice()).toBe(null)
})

test('a tap opens whose notice the user has seen, also while others go on writing', async () => {
  const opened: string[] = []
  const tap = () => act(async () => screen.getByRole('button').click())
  const writeBoth = async () => {
    for (const from of ['阿树', '小满']) await write(from, '在吗', () => opened.push(from))
  }
  await writeBoth()
  await pass(100)
  await tap()
  expect(opened).toEqual([])
  await pass(500)
  await writeBoth()
  await tap()
  expect(opened).toEqual(['阿树'])
})
