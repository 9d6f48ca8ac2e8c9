// @vitest-environment happy-dom
import { act, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { startupFinishedProvider } from '~/core/session'
import { pageStack } from '~/navigation/navigation'
import { serviceHub } from '~/net/ServiceHub'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { layers } from '~/ui/layers'
import { App } from '../App'
import { begin } from './begin'

vi.mock('~/net/sendApiRequest', () => ({ sendApiRequest: async () => ({}) }))

test('a start that has failed is tried again by the user, and then leads to the login', async () => {
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  installFakePlatform({ boxes: { user_data: { has_agreed_privacy: true } } })
  vi.spyOn(serviceHub, 'ensureInitPhase1').mockRejectedValueOnce(new Error('a full disk'))
  render(<App />)
  void begin(false)
  const again = await screen.findByRole('button', { name: '重试' })
  expect(startupFinishedProvider.state).toBe(false)
  await act(async () => again.click())
  await waitFor(() => expect(pageStack.top?.path).toBe('/login'))
})

test('a question for the consent that fails is asked once more', async () => {
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  installFakePlatform()
  await KeyValueStore.current.remove('has_agreed_privacy')
  render(<App />)
  void begin(false)
  await screen.findByRole('dialog', { name: '个人信息保护指引' })
  act(() => layers.fail(layers.shown()[0]?.id ?? 0))
  const again = await screen.findByRole('button', { name: '重试' })
  await act(async () => again.click())
  await waitFor(() => expect(layers.shown()).toHaveLength(1))
  await screen.findByRole('button', { name: '同意' })
})
