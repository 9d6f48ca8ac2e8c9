// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { BrowserLifecycle } from './BrowserLifecycle'

it('passes every state between, as a phone does', () => {
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible')
  const lifecycle = new BrowserLifecycle()
  const seen: string[] = []
  const stop = lifecycle.subscribe((state) => seen.push(state))
  const told = (work: () => void) => {
    seen.length = 0
    work()
    return seen.join()
  }
  const turn = (state: DocumentVisibilityState) => {
    visibility.mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }

  expect(told(() => turn('hidden'))).toBe('inactive,hidden,paused')
  expect(told(() => document.dispatchEvent(new Event('freeze')))).toBe('')
  expect(told(() => turn('visible'))).toBe('hidden,inactive,resumed')

  const uncover = lifecycle.cover()
  expect(lifecycle.state).toBe('inactive')
  expect(told(() => turn('hidden'))).toBe('hidden,paused')
  expect(told(() => turn('visible'))).toBe('hidden,inactive')
  expect(told(uncover)).toBe('resumed')

  // The back key closes the view on top.
  const closed: string[] = []
  let comeBack = () => {}
  const leave = () => lifecycle.leaveFor(() => closed.push('cashier'))
  expect(told(() => (comeBack = leave()))).toBe('inactive,hidden,paused')
  const end = lifecycle.cover(() => closed.push('dialog'))
  expect(lifecycle.closeTop()).toBe(true)
  end()
  lifecycle.closeTop()
  expect(told(comeBack)).toBe('hidden,inactive,resumed')
  expect([closed, lifecycle.closeTop()]).toEqual([['dialog', 'cashier'], false])

  expect(told(() => window.dispatchEvent(new Event('pagehide')))).toBe('inactive,hidden,paused,detached')
  // The browser has kept the page after all, and shows it again.
  expect(told(() => window.dispatchEvent(new Event('pageshow')))).toBe('paused,hidden,inactive,resumed')
  stop()
  expect(told(() => turn('hidden'))).toBe('')
})
