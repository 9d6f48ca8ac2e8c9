// @vitest-environment happy-dom
import { act, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { startupFinishedProvider } from '~/core/session'
import { pageStack } from '~/navigation/navigation'
import { serviceHub } from '~/net/ServiceHub'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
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
