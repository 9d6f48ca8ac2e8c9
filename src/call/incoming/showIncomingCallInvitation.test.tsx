// @vitest-environment happy-dom
import '~/call/testCall'

import { expect, test } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { CALL, callOf, PEER, tell } from '~/call/testCall'
import { world } from '~/im/testMessaging'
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
