// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BrowserLifecycle } from '~/platform/browser/BrowserLifecycle'
import { pickFiles } from '~/platform/browser/files/pickFiles'
import { guarded } from './guarded'

beforeEach(() => {
  vi.useFakeTimers()
  HTMLInputElement.prototype.showPicker = () => {}
})
afterEach(() => vi.useRealTimers())

test('where the browser keeps silent about a picker that was left, the next tap opens it again', async () => {
  const lifecycle = new BrowserLifecycle()
  const pick = vi.fn(() => pickFiles(lifecycle, { accept: 'image/*', multiple: false }))
  const choose = guarded(pick)
  void choose()
  await vi.advanceTimersByTimeAsync(100)
  void choose()
  expect(pick).toHaveBeenCalledTimes(1)

  window.dispatchEvent(new Event('focus'))
  const other = vi.fn(() => new Promise(() => {}))
  const pay = guarded(other)
  await vi.advanceTimersByTimeAsync(100)
  void pay()
  void pay()
  expect(other).toHaveBeenCalledTimes(1)
  void choose()
  void choose()
  expect(pick).toHaveBeenCalledTimes(2)

  document.querySelectorAll('input')[1]?.dispatchEvent(new Event('cancel'))
  await vi.advanceTimersByTimeAsync(0)
  expect(choose.busy.state).toBe(false)
  await vi.runAllTimersAsync()
})
