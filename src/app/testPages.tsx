import { act, render, screen, waitFor } from '@testing-library/react'
import { beforeAll, expect, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isLoggedInProvider, sessionLoadedProvider, startupFinishedProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { codeAt, fetchAhead } from '~/navigation/pages'
import { watchRouteRedirect } from '~/navigation/routeRedirect'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { layers } from '~/ui/layers'
import { App } from './App'
import { registerFeatures } from './features'
import { registerMemberFeatures } from './registerFeature'

// The tests that import this file have the whole app with its real pages, one over the other. Each test begins on the
// settings page.

/** The service's answers, by the last word of the path; all others are empty. */
export const answers = new Map<string, (body: object) => unknown>()
/** The app's requests to the service: the last word of each path, with the request's body. */
export const asked: [name: string, body: object][] = []
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async ({ path, body }: { path: string; body: object }) => {
    const name = path.split('/').at(-1) ?? ''
    asked.push([name, body])
    return answers.get(name)?.(body) ?? {}
  },
}))

export let phone: FakePlatform
beforeAll(async () => {
  // Pictures and animations are not found in these tests.
  vi.stubGlobal('fetch', async () => new Response(null, { status: 404 }))
  phone = installFakePlatform()
  await KeyValueStore.instance()
  registerFeatures()
  await registerMemberFeatures()
  startupFinishedProvider.set(true)
  sessionLoadedProvider.set(true)
  isLoggedInProvider.set(true)
  // The tests use the whole navigation except the browser's history, whose steps take their time.
  pageStack.subscribe(({ pages }) => fetchAhead(pages.at(-1)?.path ?? '/'))
  watchRouteRedirect(() => pageStack.recheck())
  await codeAt('/settings')?.load()
})

/** Draws the app on the settings page, without anything that earlier tests have loaded; runs before each test. */
export function drawApp(): void {
  userScope.end()
  pageStack.go('/settings')
  render(<App />)
}

/** Opens a page once its code is there. */
export async function open(location: string) {
  await codeAt(location.replace(/\?.*/, ''))?.load()
  await act(async () => void pageStack.push(location))
  return pageStack.top
}

/** Taps the element with this name; of several, the one in front. */
export async function tap(name: string | RegExp, role = 'button') {
  // A dialog that fades away has the same buttons as the next one.
  await waitFor(() => expect(layers.state.layers.filter(({ leaving }) => leaving)).toEqual([]))
  const all = await screen.findAllByRole(role, { name })
  await act(async () => all.at(-1)?.click())
}
