// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { speech } from '~/ui/feedback/say'
import { BalanceWarning } from './BalanceWarning'

test('whoever does not see the seconds run hears of them at the beginning, at 30 and at 10', () => {
  vi.useFakeTimers()
  installFakePlatform()
  const warning = (seconds: number) => <BalanceWarning seconds={seconds} tips="" onPaid={() => {}} />
  const { rerender, getByText } = render(warning(60))
  for (let seconds = 59; seconds >= 0; seconds--) rerender(warning(seconds))
  getByText('0秒后断开')
  const said = speech.state.map(({ text }) => text.trim())
  expect(said).toEqual([60, 30, 10].map((seconds) => `余额不足，通话将在${seconds}秒后断开`))
  vi.useRealTimers()
})
