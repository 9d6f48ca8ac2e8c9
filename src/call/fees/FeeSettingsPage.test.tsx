// @vitest-environment happy-dom
import { fireEvent, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { drawPage, tap } from '~/testing/drawnPage'
import FeeSettingsPage from './FeeSettingsPage'

test('what others pay is what the user has chosen for it, and calls come as they allow', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const saved: object[] = []
  const prices = [{ fee: 30 }, { fee: 60 }]
  world.answers.set('settings', () => ({
    ...{ msgFeeDetailList: prices, voiceFeeDetailList: prices, videoFeeDetailList: prices },
    ...{ voiceAnswer: true, videoAnswer: true },
  }))
  world.answers.set('updateSettings', (change) => void saved.push(change))
  await drawPage(<FeeSettingsPage />)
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
