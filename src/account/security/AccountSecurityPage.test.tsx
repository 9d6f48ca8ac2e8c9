// @vitest-environment happy-dom
// First: it puts stand-ins in the place of modules that the others load.

import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { logIn, takePhone, world } from '~/im/testMessaging'
import type { Page } from '~/navigation/Page'
import { PageContext } from '~/navigation/usePage'
import { LayerHost } from '~/ui/LayerHost'
import AccountSecurityPage from './AccountSecurityPage'

const pass = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms))
const tap = async (name: string | RegExp) => {
  await act(async () => screen.getByRole('button', { name }).click())
  await pass()
}
afterEach(cleanup)

// The user's earnings are paid out to it.
test.each([
  ['he agrees', '解绑支付宝', 1],
  ['he does not', '取消', 0],
])('unbinding a payment account: %s', async (_, answer, times) => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const unbound = vi.fn(() => null)
  world.answers.set('uniteAlipay', unbound)
  world.answers.set('security', () => ({ bindAliPay: true, untieAliPayText: '解绑后无法提现' }))
  const page = { key: 'p', path: '/', signal: userScope.signal } as Page
  render(
    <PageContext value={page}>
      <AccountSecurityPage />
      <LayerHost />
    </PageContext>,
  )
  await pass()
  await tap(/^支付宝/)
  await tap(answer)
  expect(unbound).toHaveBeenCalledTimes(times)
})
