// @vitest-environment happy-dom
import { act, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { layers } from '~/ui/layers'
import { App } from '../App'
import { begin } from './begin'

vi.mock('~/net/sendApiRequest', () => ({ sendApiRequest: async () => ({}) }))

test('a question for the consent that fails is asked once more', async () => {
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  installFakePlatform()
  render(<App />)
  void begin(false)
  await screen.findByRole('dialog', { name: '个人信息保护指引' })
  act(() => layers.fail(layers.shown()[0]?.id ?? 0))
  const again = await screen.findByRole('button', { name: '重试' })
  await act(async () => again.click())
  await waitFor(() => expect(layers.shown()).toHaveLength(1))
  await screen.findByRole('button', { name: '同意' })
})
