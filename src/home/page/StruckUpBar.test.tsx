// @vitest-environment happy-dom
import { act } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { lastStruckUpUserProvider } from '../strikeUp/lastStruckUpUser'
import { StruckUpBar } from './StruckUpBar'

test('whoever greets one person after another is in no chat by a tap on the bar that has just come', async () => {
  vi.useFakeTimers()
  const greeted = lastStruckUpUserProvider()
  await drawPage(<StruckUpBar at="bottom" />)
  for (const userId of [8, 9]) {
    await act(async () => greeted.set({ userId, nickname: '阿树', headPic: '' }))
    await tap('去聊聊')
    expect(greeted.state?.userId).toBe(userId)
    await pass(1000)
  }
  await tap('关闭')
  expect(greeted.state).toBeNull()
})
