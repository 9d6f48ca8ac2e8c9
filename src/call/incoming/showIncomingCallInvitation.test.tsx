// @vitest-environment happy-dom
import '~/call/testCall'

import { expect, test } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { CALL, callOf, PEER, tell } from '~/call/testCall'
import { world } from '~/im/testMessaging'
import { push } from '~/navigation/navigation'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { receiveCall } from './receiveCall'

test('whoever takes a call reads that its caller has given up while the system asked for the microphone', async () => {
  world.answers.set('info', () => NetCallBean.write(callOf(PEER)))
  const { permissions } = world.platform
  permissions.table.microphone = 'denied'
  permissions.request = async () => {
    tell('NetCallCancel')
    return { microphone: 'granted' }
  }
  await receiveCall(CALL)
  await drawPage(null)
  await pass(1000)
  await tap('接听')
  expect(world.toast.mock.calls.flat()).toEqual(['对方已取消'])
})

test('whoever takes a call is on its page although the phone says nothing of the microphone', async () => {
  world.answers.set('info', () => NetCallBean.write(callOf(PEER)))
  world.platform.permissions.status = () => Promise.reject(new Error('The phone does not answer'))
  await receiveCall(CALL)
  await drawPage(null)
  await pass(1000)
  await tap('接听')
  expect(push).toHaveBeenCalledWith('/phone-call')
})
