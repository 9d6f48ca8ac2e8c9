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
