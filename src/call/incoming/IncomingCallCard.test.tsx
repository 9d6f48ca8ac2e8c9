// @vitest-environment happy-dom
import { cleanup, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { IncomingCallCard, NoloIncomingCallCard } from './IncomingCallCard'

beforeEach(() => {
  vi.useFakeTimers()
  installFakePlatform()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each([
  ['common', IncomingCallCard],
  ['nolo', NoloIncomingCallCard],
])('%s: a tap that was meant for what lay below the card answers no call', async (_edition, Card) => {
  const answers: string[] = []
  const call = { nickname: '阿树', headPic: '', isVideo: true, priceLine: '' }
  await drawPage(
    <Card {...call} onAccept={() => answers.push('accept')} onRefuse={() => answers.push('refuse')} />,
  )
  const buttons = screen.getAllByRole('button')
  await pass(400)
  for (const button of buttons) button.click()
  expect(buttons.map((button) => button.getAttribute('aria-disabled'))).toEqual(['true', 'true'])
  expect(answers).toEqual([])
  await pass(500)
  for (const name of ['拒绝', '接听']) await tap(name)
  expect(answers).toEqual(['refuse', 'accept'])
})
