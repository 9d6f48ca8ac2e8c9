// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { publishServerEvent } from '~/im/events/serverEvents'
import { logIn, takePhone } from '~/im/testMessaging'
import { drawPage, pass } from '~/testing/drawnPage'
import { CallUser, NetCallBean } from '../models/NetCallBean'
import { callProvider } from '../state/CallProvider'
import { CallNotices } from './CallNotices'

test('while a call is free, the price that follows stands there', async () => {
  await takePhone({ users: { t7: '7' } })
  await logIn()
  const receiverInfo = CallUser.make({ userId: 8 })
  const call = NetCallBean.make({
    callId: 9,
    channelId: 'c',
    token: 't',
    receiverInfo,
    beans: 80,
    freeTimeLength: 60,
  })
  callProvider().startOutgoingCall(call, false)
  await drawPage(<CallNotices />)
  publishServerEvent('NetCallAccept', { callId: 9 })
  await pass(2000)
  expect(document.body.textContent).toMatch(/免费通话5\d秒时长结束后80金币\/分钟/)
})
