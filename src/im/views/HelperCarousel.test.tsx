// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { TopActInfo } from '../models/ChatHomeInfo'
import { HelperCarousel } from './HelperCarousel'

test('a card stays as long as it has the focus', async () => {
  vi.useFakeTimers()
  installFakePlatform()
  const entries = ['签到', '活动'].map((title) => TopActInfo.make({ type: 'PBBANK_TEXT', title }))
  render(<HelperCarousel entries={entries} />)
  const names = () => screen.getAllByRole('button').map(({ textContent }) => textContent)
  const pass = () => act(() => vi.advanceTimersByTimeAsync(3000))
  act(() => screen.getByRole('button').focus())
  await pass()
  expect(names()).toEqual(['签到'])
  act(() => screen.getByRole('button').blur())
  await pass()
  expect(names()).toContain('活动')
  vi.useRealTimers()
})
