// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import './testPages'

import { act, screen, waitFor, within } from '@testing-library/react'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { setEditionCode } from '~/core/editions'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'
import { goMainTab } from '~/navigation/goMainTab'
import { VipTpl } from '~/wallet/vip/VipCenterInfo'
import { answers, asked, drawApp, open, phone, tap } from './testPages'

// These tests open pages that have another layout in the second edition. Each is known by words that the first edition
// does not have there.

beforeAll(() => {
  setEditionCode('nolo')
  userIdProvider.set(7)
})
beforeEach(drawApp)

test.each([
  ['/personal-home/8', '标签'],
  ['/recharge', '联系客服'],
  ['/vip-center', '提升个性化体验'],
])('%s has its own layout', async (path, words) => {
  answers.set('homePage', () => ({ tagList: ['爱笑'] }))
  await open(path)
  await waitFor(() => expect(document.querySelector(`[data-page="${path}"]`)?.textContent).toContain(words))
})

test('the main page has four tabs, and two of them have their own layout', async () => {
  answers.set('myInfo', () => ({ functionList: [{ title: '任务' }] }))
  await act(async () => goMainTab('mine'))
  const tabs = within(await screen.findByRole('navigation')).getAllByRole('button')
  expect(tabs.map(({ textContent }) => textContent)).toEqual(['交友', '动态', '消息', '我的'])
  await screen.findByText('优惠福利')
  await act(async () => goMainTab('home'))
  await screen.findByRole('tab', { name: '推荐' })
  expect(screen.queryByRole('img', { name: '交友' })).toBeNull()
})

test('the way to pay that is marked is the one by which the user pays', async () => {
  const tplList = [VipTpl.write(VipTpl.make({ tplId: 1, money: 30 }))]
  answers.set('v2', () => ({ payTypes: 'WXPayApp,AlipayApp', tplList }))
  await open('/vip-center')
  await tap('微信', 'radio')
  await tap(/^￥ 30/)
  const order = expect.objectContaining({ tplId: 1, payType: 'WXPayApp' })
  await waitFor(() => expect(asked).toContainEqual(['order', order]))
})

test.each([
  ['/recharge', /30$/],
  ['/vip-center', /^￥ 30/],
])('%s sells by the shop of a phone that has its own', async (path, button) => {
  const bought: unknown[] = []
  phone.name = 'ohos'
  phone.channels.answer('native_iap', 'createPurchase', ({ productId }: any) => void bought.push(productId))
  await KeyValueStore.current.write('user_id', 7)
  const tplList = [{ tplId: 3, productId: 'goods.3', money: 30 }]
  for (const question of ['info', 'v2'])
    answers.set(question, () => ({ payTypes: 'WXPayApp,AlipayApp', tplList }))
  answers.set('orderWithHarmony', () => ({ orderNo: 'W' }))
  await open(path)
  await screen.findByRole('button', { name: button })
  expect(screen.queryByRole('radio', { name: '支付宝' })).toBeNull()
  await tap(button)
  await waitFor(() => expect(bought).toEqual(['goods.3']))
})
