// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.

import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { LayerHost } from '~/ui/LayerHost'
import FeeSettingsPage from './FeeSettingsPage'

const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))
const tap = async (name: string | RegExp, role = 'button') => {
  await act(async () => screen.getByRole(role, { name }).click())
  await pass()
}
afterEach(cleanup)

test('what others pay is what the user has chosen for it, and calls come as he allows', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const saved: object[] = []
  const prices = [{ fee: 30 }, { fee: 60 }]
  world.answers.set('settings', () => ({
    ...{ msgFeeDetailList: prices, voiceFeeDetailList: prices, videoFeeDetailList: prices },
    ...{ voiceAnswer: true, videoAnswer: true },
  }))
  world.answers.set('updateSettings', (change) => void saved.push(change))
  const page = { key: 'p', path: '/', signal: userScope.signal } as Page
  render(
    <PageContext value={page}>
      <FeeSettingsPage />
      <LayerHost />
    </PageContext>,
  )
  await pass()
  for (const row of [/^消息价格/, /^语音价格/, /^视频价格/]) {
    await tap(row)
    const wheel = screen.getByRole('spinbutton')
    wheel.scrollTop = 44
    fireEvent.scroll(wheel)
    await tap('确认')
  }
  for (const row of ['语音接听', '视频接听']) await tap(row, 'switch')
  expect(saved).toEqual([
    ...[{ msgFee: '60' }, { voiceFee: '60' }, { videoFee: '60' }],
    ...[{ voiceAnswer: 'False' }, { videoAnswer: 'False' }],
  ])
})
