// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useEffect } from 'react'
import { expect, test, vi } from 'vitest'
import { AppFrame } from './AppFrame'
import { openDialog } from './dialogs/openDialog'
import { EachAlone } from './EachAlone'
import { ErrorBoundary } from './ErrorBoundary'
import { toastQueue } from './feedback/toast'
import { type LayerOptions, layers, openLayer } from './layers'
import { useActive } from './useShown'

test('keys reach a floating window before the page, and a dialog after it', () => {
  const page = <button type="button">page</button>
  render(<AppFrame>{page}</AppFrame>)
  act(() => {
    openLayer(() => <button type="button">dialog</button>)
    openLayer(() => <button type="button">window</button>, { level: 'float' })
  })
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual([
    'window',
    'page',
    'dialog',
  ])
})

test('the window of a call lies over all dialogs and can be used there, but not while another call rings', async () => {
  render(<AppFrame>page</AppFrame>)
  const open = (name: string, options: LayerOptions) =>
    act(async () => openLayer(() => <button type="button">{name}</button>, options))
  /** The layers from the bottom to the top, those out of reach in brackets, and the shield against double taps. */
  const seen = () =>
    [...document.querySelectorAll<HTMLElement>('[style*="z-index"]')]
      .sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex))
      .map(({ inert, textContent }) => (inert ? `(${textContent})` : textContent || 'shield'))

  await open('sheet', { modal: true })
  await open('call', { level: 'window' })
  await open('notice', { level: 'float' })
  expect(seen()).toEqual(['(notice)', 'sheet', 'call', 'shield'])
  await open('dialog', { modal: true })
  expect(seen()).toEqual(['(notice)', '(sheet)', 'dialog', 'call', 'shield'])
  const alarm = await open('alarm', { level: 'alarm', modal: true })
  expect(seen()).toEqual(['(notice)', '(sheet)', '(dialog)', '(call)', 'shield', 'alarm'])
  const shield = document.querySelector('span[style*="z-index"]')
  await act(async () => alarm.close())
  // A new shield takes the second tap on what lay in the alarm, which still fades away.
  expect(shield?.isConnected).toBe(false)
  await act(async () => alarm.remove())
  expect(seen()).toEqual(['(notice)', '(sheet)', 'dialog', 'call', 'shield'])
})

test('the second tap of a double tap presses no button that the first has uncovered or changed', async () => {
  const press = vi.fn()
  const pageWith = (words: string) => (
    <AppFrame>
      <button type="button" onClick={press}>
        {words}
      </button>
    </AppFrame>
  )
  const { rerender } = render(pageWith('搭讪'))
  const cross = () => <button type="button" aria-label="关闭" onClick={() => layer.remove()} />
  const layer = await act(async () => openLayer(cross, { level: 'float' }))
  const tap = (timeStamp: number, beside = false) => {
    const [button = document.body] = screen.getAllByRole('button')
    const top = (beside && button.parentElement) || button
    // No finger meets the same point twice.
    const click = new MouseEvent('click', { bubbles: true, detail: 1, clientX: timeStamp / 50 })
    fireEvent.pointerDown(top)
    fireEvent(top, Object.defineProperty(click, 'timeStamp', { value: timeStamp }))
  }
  for (const time of [1000, 1320]) tap(time)
  expect([layer.open, press.mock.calls.length]).toEqual([false, 0])
  for (const time of [1500, 1600]) tap(time)
  expect(press).toHaveBeenCalledTimes(2)
  rerender(pageWith('私聊'))
  for (const time of [1900, 2100]) tap(time)
  expect(press).toHaveBeenCalledTimes(3)
  // A tap that has met no button has changed nothing.
  tap(3000, true)
  tap(3300)
  expect(press).toHaveBeenCalledTimes(4)
})

function fail(): never {
  throw new Error('a fault')
}
function FailsLater() {
  useEffect(fail, [])
  return 'dialog'
}
function FailsAtEnd() {
  useEffect(() => fail, [])
  return 'dialog'
}

test('a dialog that fails is dismissed, and one that opens itself again and again is told of once', async () => {
  const told: (string | undefined)[] = []
  const stop = toastQueue.subscribe((toast) => told.push(toast?.item.message))
  render(<AppFrame>page</AppFrame>)
  const below = openLayer(() => 'below', { modal: true })
  for (const view of [fail, fail, () => <FailsLater />]) {
    const answer = await act(() => openDialog<string>(view, { label: 'dialog', dismissible: false }))
    expect(answer).toBeUndefined()
  }
  stop()
  expect(told).toEqual(['出了点问题，请稍后重试'])
  expect(below.open).toBe(true)
  for (const text of ['page', 'below']) expect(screen.getByText(text)).toBeTruthy()
})

test('a dialog that fails as it goes harms neither the page nor the dialog below', async () => {
  render(
    <AppFrame>
      <input />
    </AppFrame>,
  )
  act(() => void openLayer(() => <input />))
  const fields = screen.getAllByRole('textbox')
  const dialog = await act(async () => openLayer(() => <FailsAtEnd />))
  await act(async () => dialog.remove())
  expect(screen.queryByText('dialog')).toBeNull()
  expect(screen.getAllByRole('textbox')).toEqual(fields)
})

test('a dialog that fades away as another page opens takes no focus when the user is back at once', async () => {
  render(
    <AppFrame>
      <button type="button">before</button>
      <button type="button">since</button>
    </AppFrame>,
  )
  const focus = (name: string) => act(() => screen.getByText(name).focus())
  act(() => layers.setPage('/'))
  focus('before')
  const dialog = await act(async () => openLayer(() => 'dialog', { modal: true }))
  await act(async () => dialog.close())
  focus('since')
  for (const page of ['/settings', '/']) act(() => layers.setPage(page))
  expect(document.activeElement?.textContent).toBe('since')
})

function Field({ events }: { events: string[] }) {
  const active = useActive()
  useEffect(() => {
    events.push('opened')
    return () => void events.push('closed')
  }, [events])
  useEffect(() => void events.push(active ? 'in front' : 'covered'), [events, active])
  return <input />
}

test('a dialog begins once: a page over it changes nothing in it, and takes the focus only for that time', async () => {
  const events: string[] = []
  render(<AppFrame>page</AppFrame>)
  act(() => layers.setPage('/'))
  const draw = vi.fn(() => <Field events={events} />)
  const dialog = await act(async () => openLayer(draw, { modal: true }))
  const field = screen.getByRole<HTMLInputElement>('textbox')
  field.value = '半句话'
  const hasFocus = () => document.querySelector('[data-modal]')?.contains(document.activeElement)
  expect(hasFocus()).toBe(true)
  act(() => layers.setPage('/settings'))
  act(() => document.body.focus())
  act(() => layers.setPage('/'))
  expect([screen.getByRole<HTMLInputElement>('textbox').value, hasFocus()]).toEqual(['半句话', true])
  await act(async () => dialog.remove())
  expect(events).toEqual(['opened', 'in front', 'covered', 'in front', 'closed'])
  expect(draw).toHaveBeenCalledTimes(1)
})

test('who is back from a page that a link in a dialog has opened goes on at that link', async () => {
  render(<AppFrame>page</AppFrame>)
  act(() => layers.setPage('/'))
  const link = (name: string) => (
    <button key={name} type="button">
      {name}
    </button>
  )
  const dialog = await act(async () => openLayer(() => ['first', 'second'].map(link), { modal: true }))
  // Some browsers don't focus a button that is clicked.
  act(() => screen.getByText('second').click())
  act(() => layers.setPage('/webview'))
  act(() => (document.activeElement as HTMLElement).blur())
  act(() => layers.setPage('/'))
  expect(document.activeElement?.textContent).toBe('second')
  await act(async () => dialog.remove())
})

test('an error around a page or dialog, which nobody there can answer, is told to what stands above', () => {
  const view = <FailsLater key="view" />
  render(
    <ErrorBoundary instead={() => 'a new start'}>
      <EachAlone>{[view]}</EachAlone>
    </ErrorBoundary>,
  )
  expect(screen.getByText('a new start')).toBeTruthy()
})
