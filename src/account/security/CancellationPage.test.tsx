// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.

import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isLoggedInProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { LayerHost } from '~/ui/LayerHost'
import CancellationPage from './CancellationPage'

const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const tap = async (name: string | RegExp) => {
  await act(async () => button(name).click())
  await pass()
}

const given: object[] = []
beforeEach(async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  given.length = 0
  world.answers.set('destroyAccountV1', (body) => void given.push(body))
  const page = { key: 'p', path: '/', signal: userScope.signal } as Page
  render(
    <PageContext value={page}>
      <CancellationPage />
      <LayerHost />
    </PageContext>,
  )
  await tap('下一步')
})
afterEach(cleanup)

const refuse = () => {
  throw new ApiError(400, '你还有100金币')
}
const fail = () => {
  throw new TransportError('connectionError')
}
test.each<[string, () => unknown, answer: string | null, isGone: boolean]>([
  ['nothing is in the way', () => null, null, true],
  ['he still has coins, and keeps the account', refuse, '取消', false],
  ['he still has coins, and gives them up', refuse, '注销', true],
  ['he still has coins, and has not answered', refuse, null, false],
  ['nobody knows what he has', fail, null, false],
])('who has read what he loses gives up his account: %s', async (_, check, answer, isGone) => {
  world.answers.set('checkDestroy', check)
  await tap(/^申请注销/)
  expect(button(/^申请注销/).disabled).toBe(true)
  for (let second = 0; second < 10; second++) await pass(1000)
  await tap('申请注销')
  if (answer) await tap(answer)
  await pass(3000)
  expect([given, isLoggedInProvider.state]).toEqual([isGone ? [{ reason: 'notChat' }] : [], !isGone])
})
