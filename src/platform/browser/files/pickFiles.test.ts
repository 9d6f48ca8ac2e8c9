// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BrowserLifecycle } from '../BrowserLifecycle'
import { pickFiles } from './pickFiles'

beforeEach(() => {
  vi.useFakeTimers()
  HTMLInputElement.prototype.showPicker = () => {}
})
afterEach(() => {
  vi.useRealTimers()
  document.body.replaceChildren()
})

/** Opens the picker of a browser that doesn't tell when it is closed without a choice. */
function open() {
  const lifecycle = new BrowserLifecycle()
  const picked = vi.fn()
  void pickFiles(lifecycle, { accept: 'image/*', multiple: false }).then(picked)
  const input = document.querySelector('input') ?? expect.fail()
  return { lifecycle, picked, input }
}

test('a picker that is closed without a word leaves the app in front, and counts as closed after a minute', async () => {
  const { lifecycle, picked, input } = open()
  expect(lifecycle.state).toBe('inactive')
  window.dispatchEvent(new Event('focus'))
  expect(lifecycle.state).toBe('resumed')
  await vi.advanceTimersByTimeAsync(59_000)
  expect(picked).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect([picked.mock.calls, input.isConnected]).toEqual([[[[]]], false])
})

test('a photo that the phone hands over late still counts', async () => {
  const { picked, input } = open()
  window.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(20_000)
  const photo = new File(['photo'], 'a.jpg')
  Object.defineProperty(input, 'files', { value: [photo] })
  input.dispatchEvent(new Event('change'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(picked.mock.calls).toEqual([[[photo]]])
})
