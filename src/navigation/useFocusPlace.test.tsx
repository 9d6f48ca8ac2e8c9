// @vitest-environment happy-dom
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { AppFrame } from '~/ui/AppFrame'
import { openLayer } from '~/ui/layers'
import { useWatch } from '~/ui/useWatch'
import { pageStack } from './navigation'
import { PageStackView } from './PageStackView'

const title = new Value('')
const Title = ({ path }: { path: string }) => (
  <h1 aria-busy={useWatch(title) === '加载中...'}>
    {useWatch(title, (text) => (path === '/' ? path : text))}
  </h1>
)

beforeEach(() => {
  installFakePlatform()
  for (const ready of [startupFinishedProvider, sessionLoadedProvider, isLoggedInProvider]) ready.set(true)
  title.set('设置')
  pageStack.go('/')
  const draw = ({ path }: { path: string }) => (
    <>
      <Title path={path} />
      <button type="button">{`a button of ${path}`}</button>
      <input aria-label={`a field of ${path}`} />
    </>
  )
  render(
    <AppFrame>
      <PageStackView draw={draw} />
    </AppFrame>,
  )
})

const focused = () =>
  document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent
const open = () => act(async () => void pageStack.push('/settings'))
const back = () => act(async () => void pageStack.back())

test.each([
  ['a button, also on a phone', 'a button of /', false, 'a button of /'],
  ['a text field of a computer', 'a field of /', true, 'a field of /'],
  ['no text field of a phone, whose keyboard would open', 'a field of /', false, '/'],
])('a new page gets the focus, and the one below has it again at %s', async (_, name, hasKeyboard, then) => {
  vi.stubGlobal('matchMedia', () => ({ matches: hasKeyboard }))
  const control = screen.queryByText(name) ?? screen.getByLabelText(name)
  act(() => control.focus())
  await open()
  expect(focused()).toBe('设置')
  const frame = document.activeElement
  // A focusable frame would take the focus at a click, and the keys would no longer scroll what was clicked.
  fireEvent.pointerDown(screen.getByText('a button of /settings'))
  expect(frame?.hasAttribute('tabindex')).toBe(false)
  await back()
  expect(focused()).toBe(then)
})

test('what was tapped counts where a browser gives it no focus', async () => {
  await act(async () => screen.getByText('a button of /').click())
  await open()
  await back()
  expect(focused()).toBe('a button of /')
})

test.each(['', '加载中...'])(
  'a page that learns its title later gets the focus then, unless the user has gone on: "%s"',
  async (early) => {
    title.set(early)
    await open()
    expect(focused()).not.toBe(early)
    await act(async () => title.set('陈屿'))
    await waitFor(() => expect(focused()).toBe('陈屿'))
    await back()

    title.set('')
    await open()
    act(() => screen.getByText('a button of /settings').focus())
    await act(async () => title.set('陈屿'))
    expect(focused()).toBe('a button of /settings')
  },
)

test('a page that opens below something modal gets the focus when that has gone', async () => {
  const view = () => <button type="button">cancel</button>
  const layer = await act(async () => openLayer(view, { modal: true, level: 'alarm' }))
  await open()
  expect(focused()).toBe('cancel')
  await act(async () => layer.close())
  expect(focused()).toBe('设置')
})
