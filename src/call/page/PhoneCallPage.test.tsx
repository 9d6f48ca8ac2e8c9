// @vitest-environment happy-dom
import '~/call/testCall'

import { expect, test } from 'vitest'
import { callProvider } from '~/call/state/CallProvider'
import { callOf, PEER } from '~/call/testCall'
import { world } from '~/im/testMessaging'
import { ApiError } from '~/net/ApiError'
import { drawPage } from '~/testing/drawnPage'
import PhoneCallPage from './PhoneCallPage'

test('whoever may not take a call reads why', async () => {
  world.answers.set('accept', () => {
    throw new ApiError(1012, '完成真人认证后才能接听')
  })
  callProvider().setIncomingCallInfo(callOf(PEER), false)
  await drawPage(<PhoneCallPage />)
  expect(world.toast.mock.calls.flat()).toEqual(['完成真人认证后才能接听'])
})
