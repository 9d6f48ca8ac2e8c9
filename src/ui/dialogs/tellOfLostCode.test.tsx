// @vitest-environment happy-dom
import { act, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { Code } from '~/core/Code'
import { installFakePlatform } from '~/platform/fake/FakePlatform'
import { CodeView } from '../CodeView'
import { toastQueue } from '../feedback/toast'
import { LayerHost } from '../LayerHost'
import { codeOf } from './codeOf'
import { codeHasCome, tellOfLostCode } from './tellOfLostCode'

beforeEach(codeHasCome)

const page = (code: string) => `<link id="app-code" href="/js/${code}.js"><div id="splash"></div>`

test('a sheet that the server has no more offers a new start, and only the user makes it', async () => {
  const phone = installFakePlatform()
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockImplementation(async () => new Response(page('old')))
  document.head.innerHTML = page('old')
  render(<LayerHost />)
  const toasts = vi.spyOn(toastQueue, 'enqueue')
  const openSheet = () => codeOf(Promise.reject(new TypeError('Failed to fetch')))

  // Another tap helps without a network, and after a first loss on the way.
  for (const times of [1, 2]) {
    await openSheet()
    await waitFor(() => expect([toasts.mock.calls.length, tellOfLostCode.busy.state]).toEqual([times, false]))
  }
  // A second loss may be one that the browser has kept, so a new start is offered.
  await openSheet()
  const later = await screen.findByRole('button', { name: '稍后' })
  await act(async () => later.click())
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())

  await codeOf(Promise.resolve({}))
  fetch.mockImplementation(async () => new Response(page('new')))
  await openSheet()
  await screen.findByText(/新版本/)
  expect([toasts.mock.calls.length, phone.restarts]).toEqual([2, 0])
  await act(async () => screen.getByRole('button', { name: '重新启动' }).click())
  await waitFor(() => expect(phone.restarts).toBe(1))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
})

test('of what the app asks for by itself the user hears only where a new start helps, and once', async () => {
  installFakePlatform()
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  fetch.mockImplementation(async () => new Response(page('old')))
  document.head.innerHTML = page('old')
  render(<LayerHost />)
  const toasts = vi.spyOn(toastQueue, 'enqueue')
  await tellOfLostCode({ byItself: true })
  const told = tellOfLostCode({ byItself: true })
  const later = await screen.findByRole('button', { name: '稍后' })
  await act(async () => later.click())
  await told
  await tellOfLostCode({ byItself: true })
  expect([fetch.mock.calls.length, toasts.mock.calls.length]).toEqual([2, 0])
})

test('a page that the server has no more offers a new start at the first tap', async () => {
  const phone = installFakePlatform()
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(page('new')))
  document.head.innerHTML = page('old')
  const code = new Code(() => Promise.reject(new TypeError('Failed to fetch')))
  await code.load()
  render(
    <>
      <CodeView code={code} props={{}} />
      <LayerHost />
    </>,
  )
  await act(async () => screen.getByRole('button', { name: '重新加载' }).click())
  await screen.findByText(/新版本/)
  expect(phone.restarts).toBe(0)
})
