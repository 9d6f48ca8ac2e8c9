// @vitest-environment happy-dom
import { screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { sleep } from '~/core/signals'
import { logIn, takePhone, world } from '~/im/testMessaging'
import { push } from '~/navigation/navigation'
import { ApiError } from '~/net/ApiError'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { layers } from '~/ui/layers'
import AccountSecurityPage from './AccountSecurityPage'

// The service refuses to unbind an account to which earnings are being paid out.
const refuse = () => {
  throw new ApiError(400, '还有提现在途')
}
test.each<[string, answer: string, () => unknown, state: string]>([
  ['the user agrees', '解绑支付宝', () => null, '未绑定'],
  ['the user does not', '取消', () => null, '已绑定'],
  ['the service refuses', '解绑支付宝', refuse, '已绑定'],
])('unbinding a payment account: %s', async (_, answer, unbind, state) => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  let bindAliPay = true
  world.answers.set('security', () => ({ bindAliPay, untieAliPayText: '解绑后无法提现' }))
  world.answers.set('uniteAlipay', () => {
    unbind()
    bindAliPay = false
  })
  await drawPage(<AccountSecurityPage />)
  await tap(/^支付宝/)
  await tap(answer)
  expect(screen.getByRole('button', { name: /^支付宝/ }).textContent).toContain(state)
  expect(world.toast.mock.calls.flat().includes('解绑成功')).toBe(state === '未绑定')
})

test('a row that is tapped again while the account is still loading opens its page once', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  world.answers.set('security', () => sleep(2000).then(() => ({ mobile: '138****0001' })))
  await drawPage(<AccountSecurityPage />)
  await tap(/^手机绑定/)
  await tap(/^手机绑定/)
  await pass(2000)
  expect(push).toHaveBeenCalledOnce()
})

test.each([
  ['/bind-phone', 'security', ['手机绑定']],
  ['Alipay', 'alipayAuthInfo', ['支付宝', '绑定支付宝']],
])('%s stays away when a call comes while the service is asked', async (_, question, taps) => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  world.platform.channels.answer('native_alipay_cycle', 'isAlipayInstalled', true)
  world.answers.set('security', () => ({}))
  world.answers.set(question, () => sleep(2000).then(() => ({ authInfo: 'signed' })))
  await drawPage(<AccountSecurityPage />)
  for (const name of taps) await tap(new RegExp(`^${name}`))
  layers.setPage('a call')
  await pass(2000)
  expect([vi.mocked(push).mock.calls, world.platform.channels.called('alipay_sdk')]).toEqual([[], []])
  layers.setPage(null)
})
