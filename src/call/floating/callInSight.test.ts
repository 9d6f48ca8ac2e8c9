import '~/call/testCall'

import { expect, test } from 'vitest'
import { callOf, PEER, tell } from '~/call/testCall'
import { pass, world } from '~/im/testMessaging'
import { callProvider } from '../state/CallProvider'
import { callInSight } from './callInSight'

test('who runs out of coins reads it once while only the small window is in sight', async () => {
  callInSight()
  callProvider().setIncomingCallInfo(callOf(PEER), true)
  await callProvider().acceptCall()
  tell('NetCallFreeBalanceRemind', { duration: 60 })
  tell('NetCallBalanceRemind', { enough: 'True' })
  tell('NetCallBalanceRemind', { duration: 60 })
  await pass(3000)
  expect(world.toast.mock.calls.flat()).toEqual(['余额不足，通话将在60秒后断开'])
})
