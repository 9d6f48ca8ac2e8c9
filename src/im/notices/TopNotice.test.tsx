// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { pass } from '~/testing/drawnPage'
import { AppFrame } from '~/ui/AppFrame'
import { showTopNotice } from './TopNotice'

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
  render(<AppFrame>{null}</AppFrame>)
  return async () => {
    // What was said is gone then.
    await pass(10_000)
    vi.useRealTimers()
  }
})

const notice = () => screen.queryByRole('button')?.textContent ?? null
const isSaid = (text: string) => screen.getAllByRole('status').some((region) => region.textContent === text)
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

test('a tap opens whose notice the user has seen, also while they go on writing', async () => {
  const opened: string[] = []
  const write = async (from: string) => {
    await act(async () => showTopNotice({ from, title: from, text: '在吗', onTap: () => opened.push(from) }))
    await pass(100)
  }
  const tap = () => act(async () => screen.getByRole('button').click())
  await write('阿树')
  await tap()
  await pass(500)
  await write('小满')
  await tap()
  expect(opened).toEqual([])
  await pass(500)
  await write('小满')
  await tap()
  expect(opened).toEqual(['小满'])
})
