// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import '../testPages'

import { act, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { NetCallBean } from '~/call/models/NetCallBean'
import { callProvider } from '~/call/state/CallProvider'
import { isLoggedInProvider, userIdProvider, userTokenProvider } from '~/core/session'
import { pageStack } from '~/navigation/navigation'
import { CheckVersionResult } from '~/net/services/CheckVersionResult'
import { layers } from '~/ui/layers'
import { drawApp, open, tap } from '../testPages'
import { showUpgradeDialog } from './showUpgradeDialog'

beforeEach(() => {
  userIdProvider.set(7)
  userTokenProvider.set('t')
  isLoggedInProvider.set(true)
  // Dialogs stay on their page.
  onTestFinished(pageStack.subscribe(({ pages }) => layers.setPage(pages.at(-1)?.key ?? null)))
  drawApp()
})

const result = CheckVersionResult.make({ newVersion: '2.0.0' })
const offers = (count: number) =>
  waitFor(() => expect(screen.queryAllByRole('dialog', { name: '发现新版本' })).toHaveLength(count))

test('an update that can be put off waits until the page of a call with a companion has closed', async () => {
  await open('/ai-audio-call')
  const offer = showUpgradeDialog({ result, isForce: false })
  await offers(0)
  act(() => pageStack.pop())
  await tap('关闭')
  expect(await offer).toBe(false)
})

test('nobody gets past a forced update by a notification, but a call can be ended', async () => {
  await act(async () => void showUpgradeDialog({ result, isForce: true }))
  await offers(1)
  await open('/chat/8')
  await offers(1)
  callProvider().startOutgoingCall(NetCallBean.make({ callId: 73, channelId: 'c', token: 't' }), false)
  await open('/phone-call')
  await offers(0)
  // The call goes on in its small window, which lies above the dialog.
  await open('/about-us')
  await offers(1)
})
