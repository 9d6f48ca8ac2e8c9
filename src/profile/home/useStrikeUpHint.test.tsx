// @vitest-environment happy-dom

import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { personalInfo } from '~/testing/people'
import { useStrikeUpHint } from './useStrikeUpHint'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})
const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const person = personalInfo(7, { greeted: false })
const start = (detail: typeof person) =>
  renderHook(({ detail }) => useStrikeUpHint(detail), { initialProps: { detail } })

test('shows from 2 s to 20 s after the page shows another person who can be greeted', () => {
  const { result, rerender } = start(personalInfo(8))
  pass(1500)
  rerender({ detail: person })
  pass(1999)
  expect(result.current[0]).toBe(false)
  pass(1)
  expect(result.current[0]).toBe(true)
  rerender({ detail: { ...person, nickname: 'other' } })
  expect(result.current[0]).toBe(true)
  pass(18_000)
  expect(result.current[0]).toBe(false)
})

test('a greeting ends it at once and for good', () => {
  const { result, rerender } = start(person)
  pass(3000)
  act(() => result.current[1]())
  expect(result.current[0]).toBe(false)
  rerender({ detail: { ...person, greeted: true } })
  pass(30_000)
  expect(result.current[0]).toBe(false)
})

test.each([
  { isSelf: true },
  { greeted: true },
  { black: true },
  { targetBlack: true },
  { userType: 'AIRobot' },
])('never for %o', (fields) => {
  const { result } = start({ ...person, ...fields })
  pass(5000)
  expect(result.current[0]).toBe(false)
})
