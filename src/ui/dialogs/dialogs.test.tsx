// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Value } from '~/core/Notifier'
import { connectShell } from '~/core/shell'
import { ApiError } from '~/net/ApiError'
import { showLoadingOverlay, showTaskLoadingOverlay } from '../feedback/loading'
import { toastQueue } from '../feedback/toast'
import { LayerHost } from '../LayerHost'
import { closeTopLayer, layers, openLayer } from '../layers'
import { codeOf } from './codeOf'
import { type ConfirmOptions, showConfirmDialog } from './showConfirmDialog'
import { showOptionPicker } from './showOptionPicker'
import { showValidatedInputDialog } from './ValidatedInputDialog'

const failures: unknown[] = []
beforeEach(() => {
  vi.useFakeTimers()
  failures.length = 0
  connectShell({ actionFailed: (error) => failures.push(error) })
  render(<LayerHost />)
})
afterEach(() => {
  act(() => vi.runAllTimers())
  cleanup()
  vi.useRealTimers()
})

const settle = (ms = 250) => act(() => vi.advanceTimersByTimeAsync(ms))
const tap = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })))
const isInReach = (role: string) => screen.queryAllByRole(role).some((one) => !one.closest('[inert]'))

/** Opens a dialog, and notes its result and everything that happens, in order. */
function ask(options: ConfirmOptions) {
  const events: unknown[] = []
  act(() => {
    void showConfirmDialog('内容', options).then((result) => events.push(['closed', result]))
  })
  return events
}

test('before the first dialog nothing lies over the page: a tap on the launch picture gets through', () => {
  expect(document.querySelectorAll('body > div > *')).toHaveLength(0)
})

test('a dialog that opens below a ringing call covers none of its buttons, not even for a moment', async () => {
  const call = new AbortController()
  const ring = () => <button type="button">接听</button>
  act(() => void openLayer(ring, { level: 'alarm', modal: true, signal: call.signal }))
  ask({ signal: call.signal })
  const all = [...document.querySelectorAll('body > div > *')]
  expect(all).toHaveLength(3)
  expect(all.at(-1)?.textContent).toBe('接听')
  act(() => call.abort())
  await settle()
})

test('a dialog that opens has the focus, so that screen readers say its name', async () => {
  ask({ title: '退出登录' })
  expect(document.activeElement).toBe(screen.getByRole('dialog'))
  await tap('取消')
})

test('a button closes the dialog and then runs its callback', async () => {
  let open: boolean | undefined
  const onConfirm = vi.fn(() => {
    open = layers.shown().some((layer) => !layer.leaving)
  })
  const events = ask({ onConfirm })
  await tap('确定')
  await settle()
  expect([events, open, screen.queryByRole('dialog')]).toEqual([[['closed', true]], false, null])

  const refused = ask({ onConfirm })
  await tap('取消')
  expect([refused, onConfirm.mock.calls.length]).toEqual([[['closed', false]], 1])
})

test('one that stays open is busy until its callback ends, also when that fails', async () => {
  const ends: ((error?: Error) => void)[] = []
  const onConfirm = vi.fn(
    () => new Promise<void>((done, fail) => ends.push((error) => (error ? fail(error) : done()))),
  )
  const events = ask({ closeOnConfirm: false, confirmText: '保存', onConfirm })
  const save = screen.getByRole('button', { name: '保存' })
  await tap('保存')
  fireEvent.click(save)
  fireEvent.click(screen.getByRole('button', { name: '取消' }))
  expect([onConfirm.mock.calls.length, save.getAttribute('aria-busy'), events]).toEqual([1, 'true', []])

  await act(async () => ends[0]?.(new Error('断网')))
  expect([failures.length, save.getAttribute('aria-busy'), screen.queryByRole('dialog') !== null]).toEqual([
    1,
    'false',
    true,
  ])
  act(() => expect(closeTopLayer()).toBe(true))
  await settle()
  expect(events).toEqual([['closed', undefined]])
})

test('a button without a text is left out, and only a dismissible dialog can be dismissed', async () => {
  const events = ask({ confirmText: '', dismissible: false })
  expect(screen.getAllByRole('button').map((button) => button.textContent)).toEqual(['取消'])
  act(() => expect(closeTopLayer()).toBe(true))
  await settle()
  expect(events).toEqual([])
  await tap('取消')
  await settle()
  expect(closeTopLayer()).toBe(false)
})

test('a tap outside counts once the dialog has been seen; it may be asked about first, or do nothing', async () => {
  const tapOutside = () => act(async () => fireEvent.click(screen.getByRole('dialog').parentElement!))
  const beSeen = async () => {
    await settle()
    await settle(500)
  }
  const beforeDismiss = vi.fn<() => Promise<boolean>>().mockResolvedValueOnce(false).mockResolvedValue(true)
  const asked = ask({ beforeDismiss })
  await tapOutside()
  expect(beforeDismiss).not.toHaveBeenCalled()
  await beSeen()
  for (const result of [[], [['closed', undefined]]]) {
    await tapOutside()
    await settle()
    expect(asked).toEqual(result)
  }
  const events = ask({ dismissible: 'back key' })
  await beSeen()
  await tapOutside()
  await settle()
  expect(events).toEqual([])
  act(() => expect(closeTopLayer()).toBe(true))
  await settle()
  expect(events).toEqual([['closed', undefined]])
})

test('a pull closes a picker, but not one that turns a wheel beyond its first row', async () => {
  const chosen = vi.fn()
  act(() => void showOptionPicker('选择学历', [{ value: 1, label: '高中' }]).then(chosen))
  const pull = async (element: Element) => {
    const at = (clientY: number) => ({ touches: [{ clientX: 0, clientY }] })
    fireEvent.touchStart(element, at(0))
    for (const way of [60, 120]) fireEvent.touchMove(element, at(way))
    fireEvent.touchEnd(element)
    await settle()
  }
  await pull(screen.getByText('高中'))
  expect(chosen).not.toHaveBeenCalled()
  await pull(screen.getByRole('heading', { name: '选择学历' }))
  expect(chosen).toHaveBeenCalledExactlyOnceWith(null)
})

test('a finger that lay there before the dialog opened presses nothing in it', async () => {
  const events = ask({})
  const confirm = screen.getByRole('button', { name: '确定' })
  fireEvent.pointerUp(confirm)
  fireEvent.click(confirm, { detail: 1 })
  await settle()
  expect(events).toEqual([])
  fireEvent.pointerDown(confirm)
  fireEvent.click(confirm, { detail: 1 })
  await settle()
  expect(events).toEqual([['closed', true]])
})

test('a dialog stays with its page and goes with it', async () => {
  act(() => layers.setPage('list'))
  const events = ask({})
  act(() => layers.setPage('detail'))
  expect([isInReach('dialog'), closeTopLayer()]).toEqual([false, false])
  act(() => layers.setPage('list'))
  expect(isInReach('dialog')).toBe(true)
  act(() => layers.closePage('list'))
  await settle()
  expect(events).toEqual([['closed', undefined]])
  act(() => layers.setPage(null))
})

test.each([
  ['an upload', (page: AbortSignal) => void showLoadingOverlay(new Value({ text: '请稍后... 19%' }), page)],
  ['a task', (page: AbortSignal) => void showTaskLoadingOverlay('请稍后...', page)],
])('%s holds up its own page, but no call over it, whichever begins first', (_, show) => {
  const [profile, call] = [new AbortController(), new AbortController()]
  const holdsUp = () => [isInReach('alert'), closeTopLayer()]
  act(() => layers.setPage('profile', profile.signal))
  act(() => layers.setPage('call', call.signal))
  act(() => show(profile.signal))
  expect(holdsUp()).toEqual([false, false])
  act(() => layers.setPage('profile', profile.signal))
  expect(holdsUp()).toEqual([true, true])
  act(() => layers.setPage('call', call.signal))
  expect(holdsUp()).toEqual([false, false])
  profile.abort()
  act(() => layers.setPage(null))
})

test('a page that is covered when it asks is asked again in front; code that comes late opens one sheet there, or none', async () => {
  const page = new AbortController().signal
  act(() => layers.setPage('list', page))
  act(() => layers.setPage('detail'))
  ask({ signal: page })
  expect(screen.queryByRole('dialog')).toBeNull()
  act(() => layers.setPage('list', page))
  expect(screen.queryByRole('dialog')).not.toBeNull()

  const sheet = { open() {} }
  const fetched = () => new Promise<typeof sheet>((done) => setTimeout(done, 500, sheet))
  const taps = [codeOf(fetched()), codeOf(fetched())]
  await vi.advanceTimersByTimeAsync(500)
  expect(await Promise.all(taps)).toEqual([sheet, null])
  const [left, popup] = [codeOf(fetched()), codeOf(fetched(), { anywhere: true })]
  act(() => layers.setPage('detail'))
  await vi.advanceTimersByTimeAsync(500)
  expect(await Promise.all([left, popup])).toEqual([null, sheet])
  act(() => layers.closePage('list'))
  act(() => layers.setPage(null))
  const beforeAnyPage = codeOf(fetched())
  act(() => layers.setPage('welcome'))
  await vi.advanceTimersByTimeAsync(500)
  expect(await beforeAnyPage).toBe(sheet)
  act(() => layers.setPage(null))
})

test('only a refusal by the service clears a checked text', async () => {
  const toasts: (string | undefined)[] = []
  const stop = toastQueue.subscribe((toast) => toast?.visible && toasts.push(toast.item.message))
  const offline = new Error('offline')
  const check = vi
    .fn<(text: string) => Promise<void>>()
    .mockRejectedValueOnce(offline)
    .mockRejectedValueOnce(new ApiError(400, '含有敏感词'))
    .mockResolvedValue()
  let result: string | undefined
  act(() => {
    void showValidatedInputDialog({ title: '名字', maxLength: 4, check }).then((text) => {
      result = text
    })
  })
  const field = screen.getByRole<HTMLInputElement>('textbox')
  const type = (text: string) => act(() => fireEvent.change(field, { target: { value: text } }))

  type('   ')
  await tap('创建')
  expect(check).not.toHaveBeenCalled()
  type(' 小满满 ')
  await tap('创建')
  expect([field.value, failures, toasts]).toEqual([' 小满满', [offline], []])
  await tap('创建')
  expect([field.value, toasts]).toEqual(['', ['含有敏感词']])
  type('小满')
  await tap('创建')
  await settle()
  expect(result).toBe('小满')
  stop()
})
