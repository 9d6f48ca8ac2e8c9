// @vitest-environment happy-dom
// Imported first: puts a stand-in in place of all requests.
import '../testPages'

import { act, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { inCallProvider } from '~/core/appState'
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
  act(() => inCallProvider.set(true))
  await open('/ai-audio-call')
  const offer = showUpgradeDialog({ result, isForce: false })
  await act(async () => inCallProvider.set(false))
  await offers(0)
  await waitFor(() => expect(pageStack.top?.path).toBe('/settings'))
  await tap('关闭')
  expect(await offer).toBe(false)
})

test('nobody gets past a forced update by a notification, but a call can be ended', async () => {
  inCallProvider.set(true)
  await act(async () => void showUpgradeDialog({ result, isForce: true }))
  await offers(0)
  act(() => inCallProvider.set(false))
  await offers(1)
  await open('/chat/8')
  await offers(1)

  act(() => inCallProvider.set(true))
  await offers(0)
  await open('/about-us')
  await offers(0)
  // One call gives way to the next.
  await act(async () => {
    inCallProvider.set(false)
    inCallProvider.set(true)
  })
  await offers(0)
  act(() => inCallProvider.set(false))
  await offers(1)
})
