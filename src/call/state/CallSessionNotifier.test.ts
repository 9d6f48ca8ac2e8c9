import '~/call/testCall'

import { expect, test } from 'vitest'
import type { NetCallBean } from '~/call/models/NetCallBean'
import { CALL, callOf, PEER, tell } from '~/call/testCall'
import { moments } from '~/core/moments'
import { eventBus } from '~/im/events/eventBus'
import { parseSegments } from '~/im/models/parseSegments'
import { TplBean } from '~/im/models/TplBean'
import { ME, pass } from '~/im/testMessaging'
import { speech } from '~/ui/feedback/say'
import { callProvider } from './CallProvider'
import { callSession } from './CallSessionNotifier'

const session = () => callSession().state

async function talk(fields: Partial<NetCallBean> = {}): Promise<void> {
  callProvider().setIncomingCallInfo(callOf(PEER, fields), true)
  await callProvider().acceptCall()
}

test('the free seconds run down, and end with the first payment', async () => {
  await talk({ freeTimeLength: 60, beans: 20, discountName: '体验卡' })
  await pass(5000)
  expect(session()).toMatchObject({
    freeTimeShown: true,
    freeSecondsLeft: 55,
    priceText: '20金币/分钟（使用体验卡）',
  })
  tell('NetCallDeductBeans')
  await pass(2000)
  expect(session()).toMatchObject({ freeTimeShown: false, freeSecondsLeft: 0 })
  expect(speech.state.map(({ text }) => text)).toEqual(['免费通话已结束，20金币/分钟（使用体验卡）'])
})

test('the tips go after their time', async () => {
  await talk({ tipsTitle: '提示', tipsLeftTime: 4 })
  expect(session()).toMatchObject({ tipsShown: true, tipsTitle: '提示' })
  await pass(4000)
  expect(session().tipsShown).toBe(false)
})

test('the warning counts down until the coins are there again', async () => {
  await talk()
  tell('NetCallBalanceRemind', { callId: CALL + 1, duration: 9 })
  expect(session().balanceWarningShown).toBe(false)
  tell('NetCallBalanceRemind', { duration: 5, tips: '请充值' })
  await pass(2000)
  expect(session()).toMatchObject({
    balanceWarningSeconds: 3,
    balanceWarningTips: '请充值',
    balanceWarningForPeer: false,
  })
  await moments.coinsBought.run()
  await pass(1000)
  expect(session().balanceWarningShown).toBe(false)
  tell('NetCallFreeBalanceRemind', { duration: 3 })
  expect(session()).toMatchObject({ balanceWarningShown: true, balanceWarningForPeer: true })
  await pass(3000)
  expect(session().balanceWarningShown).toBe(false)
})

test('a picture is covered as the call says, and then as the service says', async () => {
  const mask = { maskUserId: PEER, show: 'T', title: '遮挡', content: '' }
  callProvider().startOutgoingCall(callOf(ME, { maskInfo: mask }), true)
  expect(session()).toMatchObject({ peerMask: mask, ownMask: null })
  tell('CommonMaskMsg', { ...mask, show: 'F' })
  expect(session().peerMask).toEqual(mask)
  tell('NetCallAccept')
  tell('CommonMaskMsg', { ...mask, show: 'F' })
  expect(session().peerMask).toBeNull()
})

test('the notice stays above the newest nineteen messages', async () => {
  await talk()
  const say = (fields: Partial<TplBean>) =>
    eventBus.publish('publicTextMessage', parseSegments(TplBean.make(fields)))
  say({ textTpl: '  ' })
  for (let i = 0; i < 25; i++) say({ textTpl: `话题${i}` })
  const texts = session().messages.map(({ text }) => text)
  expect([texts.length, texts[1], texts.at(-1)]).toEqual([20, '话题6', '话题24'])
  expect(texts[0]).toMatch(/^安全中心提醒您.*《暖屿防诈骗指南》、《暖屿平台规范》/)
})
