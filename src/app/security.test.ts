import { expect, test, vi } from 'vitest'
import { authCodes } from '../../service/features/account/authCodes'
import { bindings } from '../../service/features/account/bindings'
import { startWithService } from './testApp'

const PHONE = '13800000003'

const { service, app } = await startWithService(PHONE)
const page = new AbortController().signal

const securityModule = await import('~/account/security/AccountSecurityNotifier')
const bindModule = await import('~/account/security/BindPhoneNotifier')

const toasts = () => vi.spyOn(app.toastQueue, 'enqueue')
const alipayAnswers = (resultStatus: string, resultCode: number, account: string) => {
  const code = authCodes(service.world).issue('alipay', account)
  app.phone.channels
    .answer('native_alipay_cycle', 'isAlipayInstalled', true)
    .answer('alipay_sdk', 'auth', { resultStatus, result: `result_code=${resultCode}&auth_code=${code}` })
}

test('Alipay is bound once it has said who the user is, and unbound again', async () => {
  const account = new securityModule.AccountSecurityNotifier(page)
  await account.refresh()
  const told = toasts()
  alipayAnswers('9000', 400, 'mine')
  await account.bind('alipay')
  alipayAnswers('6001', 200, 'mine')
  await account.bind('alipay')
  expect(account.state.data?.bindAliPay).toBe(false)

  alipayAnswers('9000', 200, 'mine')
  await Promise.all([account.bind('alipay'), account.bind('alipay')])
  expect(account.state.data?.bindAliPay).toBe(true)
  await account.unbind('alipay')
  expect(account.state.data?.bindAliPay).toBe(false)
  expect(told.mock.calls.map(([text]) => text)).toEqual([
    '支付宝授权失败，请稍后再试',
    '已取消支付宝授权',
    '绑定支付宝成功',
    '解绑成功',
  ])
})

test('an account of somebody else is not bound', async () => {
  bindings(service.world).bind('alipay', 'of another', 1)
  const account = new securityModule.AccountSecurityNotifier(page)
  alipayAnswers('9000', 200, 'of another')
  await expect(account.bind('alipay')).rejects.toThrow('该支付宝已绑定其他账号')
})

test('another number takes the place of the old one, also when the answer is lost', async () => {
  const binding = new bindModule.BindPhoneNotifier(true, page)
  binding.setPhone('138 0000 000')
  expect(bindModule.canSend(binding.state)).toBe(false)
  binding.setPhone('13800000003')
  binding.setCode('1234')
  expect(await binding.submitMobile()).toBe(false)

  binding.setPhone('13911112222')
  await Promise.all([binding.sendSmsCode(), binding.sendSmsCode()])
  expect([binding.state.secondsLeft, bindModule.canSend(binding.state)]).toEqual([60, false])
  const me = service.world.personByPhone(PHONE)
  service.faults.next('user/acct/info/changeMobile', { broken: 'status' })
  expect(await binding.submitMobile()).toBe(true)
  expect(service.world.personByPhone('13911112222')).toBe(me)
})
