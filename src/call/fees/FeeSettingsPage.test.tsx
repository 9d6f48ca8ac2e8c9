// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { setAppForeground } from '~/core/appState'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { TransportError } from '~/net/TransportError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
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

test('who takes no more calls sees that, although the first answer is lost', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const service = { videoAnswer: true }
  const isLost = vi.fn(() => false).mockReturnValueOnce(true)
  world.answers.set('settings', () => ({ ...service }))
  world.answers.set('updateSettings', (change) => {
    Object.assign(service, change)
    if (isLost()) throw new TransportError('connectionError')
  })
  await drawPage(<FeeSettingsPage />)
  await tap('视频接听', 'switch')
  expect(service).toEqual({ videoAnswer: 'False' })
  expect(screen.getByRole('switch', { name: '视频接听' }).getAttribute('aria-checked')).toBe('false')
  expect(world.toast).not.toHaveBeenCalled()
})

test('a price of another window is there when the user comes back, and no older answer takes back what they choose', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const prices = [30, 60, 90].map((fee) => ({ fee }))
  const service = { msgFee: 30, voiceFee: 30, msgFeeDetailList: prices, voiceFeeDetailList: prices }
  world.answers.set('settings', () => ({ ...service }))
  world.answers.set('updateSettings', (change) => void Object.assign(service, change))
  const comeBack = async () => {
    await act(async () => {
      setAppForeground(false)
      setAppForeground(true)
    })
    await pass()
  }
  const choose = async (fee: number) => {
    const wheel = screen.getByRole('spinbutton')
    wheel.scrollTop = 44 * prices.findIndex((price) => price.fee === fee)
    fireEvent.scroll(wheel)
    await tap('确认')
  }
  await drawPage(<FeeSettingsPage />)
  service.msgFee = 60
  await comeBack()
  screen.getByRole('button', { name: /^消息价格.*60金币/ })

  // The sheet still shows the price of before: whoever confirms it wants it.
  await tap(/^语音价格/)
  service.voiceFee = 90
  await comeBack()
  await tap('确认')
  screen.getByRole('button', { name: /^语音价格.*30金币/ })

  const before = { ...service }
  let answer = (_: object) => {}
  world.answers.set('settings', () => new Promise((resolve) => (answer = resolve)))
  await comeBack()
  const late = answer
  await tap(/^消息价格/)
  await choose(90)
  late(before)
  await pass()
  screen.getByRole('button', { name: /^消息价格.*90金币/ })
})
