// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { PressToTalkButton } from './PressToTalkButton'

let phone: FakePlatform
const onRecorded = vi.fn()
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const isOn = () => phone.audio.recorders.some(({ recording }) => recording)

beforeEach(() => {
  vi.useFakeTimers()
  phone = installFakePlatform()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each([
  ['the page closes', cleanup],
  ['the system takes the finger', () => fireEvent.pointerCancel(screen.getByRole('button'))],
])('the microphone goes off and nothing is sent when %s', async (_, end) => {
  render(<PressToTalkButton onRecorded={onRecorded} />)
  fireEvent.pointerDown(screen.getByRole('button'), { button: 0, isPrimary: true, pointerId: 1 })
  await pass(3000)
  expect(isOn()).toBe(true)
  end()
  await pass(1000)
  expect([isOn(), onRecorded.mock.calls]).toEqual([false, []])
})

const button = () => screen.getByRole('button')
const lift = () => fireEvent.keyUp(button(), { key: 'Enter' })
const escape = () => fireEvent.keyDown(button(), { key: 'Escape' })
/** The click that a screen reader sends for a double tap. */
const tap = () => fireEvent.click(button(), { detail: 0 })

test.each([
  ['a held key records, and sends when it is let go', 'key', lift, 1],
  ['Escape throws away what a held key records', 'key', escape, 0],
  ['a held key records no more when the focus goes', 'key', () => button().blur(), 0],
  ['a second tap of a screen reader sends', 'tap', tap, 1],
  ['what a tap has begun ends when the focus goes', 'tap', () => button().blur(), 0],
])('%s', async (_, way, end, sent) => {
  onRecorded.mockClear()
  render(<PressToTalkButton onRecorded={onRecorded} />)
  button().focus()
  if (way === 'tap') tap()
  else fireEvent.keyDown(button(), { key: 'Enter' })
  await pass(500)
  // Browsers repeat the event of a key that is held.
  if (way === 'key') fireEvent.keyDown(button(), { key: 'Enter', repeat: true })
  await pass(3000)
  expect([isOn(), button().textContent]).toEqual([true, way === 'tap' ? '再点一下 发送' : '松开 发送'])
  const goesOn = end()
  await pass(1000)
  lift()
  await pass(1000)
  expect([isOn(), onRecorded.mock.calls.length, button().textContent]).toEqual([false, sent, '按住 说话'])
  // The button has to take Escape, which would otherwise leave the chat too.
  if (end === escape) expect(goesOn).toBe(false)
})
