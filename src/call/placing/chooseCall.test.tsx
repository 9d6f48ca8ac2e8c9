// @vitest-environment happy-dom
import '~/call/testCall'

import { expect, test } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { callOf, PEER } from '~/call/testCall'
import { ME, world } from '~/im/testMessaging'
import type { PermissionStatus } from '~/platform/Platform'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { chooseCall } from './chooseCall'

test('whoever chooses a call again while the system asks for the microphone places one', async () => {
  const option = NetCallPrice.make({ action: 'Call', callType: 'Voice', title: '语音通话' })
  world.answers.set('priceV3', () => ({ priceList: [NetCallPrice.write(option)] }))
  let created = 0
  world.answers.set('create', () => {
    created++
    return NetCallBean.write(callOf(ME))
  })
  const { permissions } = world.platform
  permissions.table.microphone = 'denied'
  let agree = () => {}
  const agreed = new Promise<{ microphone: PermissionStatus }>((done) => {
    agree = () => done({ microphone: 'granted' })
  })
  permissions.request = () => agreed
  await drawPage(null)
  for (let taps = 0; taps < 2; taps++) {
    void chooseCall({ userId: PEER, nickname: '她', source: 'Chat', media: 'Voice' })
    await pass(1000)
    await tap(/语音通话/)
    await pass(1000)
  }
  agree()
  await pass(1000)
  expect(created).toBe(1)
})
