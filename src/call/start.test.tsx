// @vitest-environment happy-dom
import './testCall'

import { screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { loadUntilEnd } from '~/account/session/loginWork'
import { userScope } from '~/core/userScope'
import { ME } from '~/im/testMessaging'
import { drawPage, pass, tap } from '~/testing/drawnPage'
import { sessionOf } from '~/testing/sessions'
import { soon } from '~/testing/soon'
import { start } from './start'
import { tell } from './testCall'

vi.mock('./incoming/receiveCall', lost)
function lost(): Promise<never> {
  return Promise.reject(new TypeError('Failed to fetch'))
}

test('each call whose code the server has no more offers a new start once, and no other code does', async () => {
  const page = (code: string) => `<link id="app-code" href="/js/${code}.js"><div id="splash"></div>`
  document.head.innerHTML = page('old')
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(page('new')))
  const { signal } = userScope
  start({ session: sessionOf(ME), restored: true, signal })
  await drawPage(null)
  for (const callId of [1, 2]) {
    tell('NetCallReceive', { callId })
    await soon(async () => {
      await pass(1000)
      screen.getByText(/新版本/)
    })
    await tap('稍后')
    void loadUntilEnd('other', lost, signal).catch(() => {})
    await pass(60_000)
    expect(screen.queryByRole('dialog')).toBeNull()
  }
})
