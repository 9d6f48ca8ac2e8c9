import { vi } from 'vitest'
import type { Service } from '../../service/startService'
import type { TestApp } from './testApp'

export type CashierAnswer = 'paid' | 'cancelled' | 'failed' | 'silent' | 'twice'

/**
 * Plays the user in the payment apps, which the local service stands in for: he leaves the app, pays or doesn't, and
 * comes back. `answers` holds what he does next; with none he pays.
 */
export async function playCashier({ phone }: Pick<TestApp, 'phone'>, { url }: Service) {
  const { BrowserChannels } = await import('~/platform/browser/channels/BrowserChannels')
  const { channelTable } = await import('~/platform/browser/channels/channelTable')
  const { laterChannels } = await import('~/platform/browser/channels/laterChannels')
  const answers: CashierAnswer[] = []
  /** The orders that the user has seen there. */
  const seen: string[] = []

  const pay = async (orderNo: string) => {
    const response = await fetch(`${url}api/cashier/pay`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ orderNo }),
    })
    return ((await response.json()) as { data: { receipt: string } }).data.receipt
  }

  async function visit(orderNo: string) {
    phone.lifecycle.emit('inactive', 'hidden', 'paused')
    const answer = answers.shift() ?? 'paid'
    seen.push(orderNo)
    const isPaid = answer !== 'cancelled' && answer !== 'failed'
    const receipt = isPaid ? await pay(orderNo) : undefined
    if (answer === 'twice') await pay(orderNo)
    phone.lifecycle.emit('hidden', 'inactive', 'resumed')
    const times = answer === 'twice' ? 2 : 1
    return { result: answer === 'twice' ? 'paid' : answer, times, receipt }
  }

  vi.stubGlobal('document', { ...document, title: '' })
  const openApp = async (_: object, message: object) => ({
    answer: visit((message as { orderNo: string }).orderNo),
  })
  const apps = new BrowserChannels(
    { ...channelTable, ...laterChannels },
    Object.assign({}, phone, { device: phone.device, openApp }),
  )
  await apps.invoke('wechat_sdk', 'registerApp', { appId: 'local-wechat' })
  apps.events('wechat_sdk_events', (event) => phone.channels.emit('wechat_sdk_events', event))
  for (const [channel, methods] of Object.entries({
    wechat_sdk: ['registerApp', 'pay'],
    alipay_sdk: ['pay'],
    native_iap: ['createPurchase', 'finishPurchase', 'queryUnfinishedPurchases', 'queryEnvironmentStatus'],
  })) {
    for (const method of methods) {
      phone.channels.answer(channel, method, (args) => apps.invoke(channel, method, args))
    }
  }
  phone.channels.answer('native_alipay_cycle', 'isAlipayInstalled', true)
  phone.channels.answer('native_alipay_cycle', 'startCycleSign', (args) =>
    apps.invoke('native_alipay_cycle', 'startCycleSign', args),
  )
  const { weChatService } = await import('~/core/sdk/WeChatService')
  await weChatService.ensureRegistered()
  return { answers, seen, pay }
}
