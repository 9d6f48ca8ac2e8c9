import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import {
  currentSessionProvider,
  isLoggedInProvider,
  Session,
  sessionLoadedProvider,
  startupFinishedProvider,
  userTokenProvider,
} from '~/core/session'
import { userScope } from '~/core/userScope'
import { addPages, page } from './pages'
import { routeRedirect, watchRouteRedirect } from './routeRedirect'

type User = 'nobody' | 'token only' | 'incomplete' | 'complete'

function be(user: User, { started = true, teenager = false } = {}): void {
  startupFinishedProvider.set(started)
  sessionLoadedProvider.set(started)
  userTokenProvider.set(user === 'nobody' ? null : 's1')
  currentSessionProvider.set(
    user === 'nobody' || user === 'token only' ? null : Session.make({ regComplete: user === 'complete' }),
  )
  isLoggedInProvider.set(user === 'complete')
  teenagerModeState().set({ enabled: teenager, page: 'teenagerPage' })
}

beforeEach(() => userScope.end())
afterEach(() => be('nobody', { started: false }))

it.each<[User, { started?: boolean; teenager?: boolean }, string, string | null]>([
  ['complete', { started: false }, '/login', '/welcome'],
  ['nobody', { started: false }, '/welcome', null],
  ['nobody', {}, '/welcome', '/login'],
  ['nobody', {}, '/', '/login'],
  ['nobody', {}, '/chat/1', '/login'],
  ['nobody', {}, '/phone-login', null],
  ['nobody', {}, '/webview', null],
  ['token only', {}, '/chat/1', null],
  ['token only', {}, '/welcome', '/login'],
  ['incomplete', {}, '/fill-information', null],
  ['nobody', {}, '/fill-information', '/login'],
  ['complete', {}, '/welcome', '/'],
  ['complete', {}, '/fill-information', '/'],
  ['complete', {}, '/login', '/'],
  ['complete', {}, '/phone-call', null],
  ['complete', { teenager: true }, '/', '/youth-mode?isEnabled=1'],
  ['nobody', { teenager: true }, '/login', '/youth-mode?isEnabled=1'],
  ['complete', { teenager: true }, '/youth-mode', null],
])('%s %o opens %s and gets to %s', (user, state, path, target) => {
  be(user, state)
  expect(routeRedirect(path)).toBe(target)
})

it('leads away from a feature that is switched off', () => {
  be('complete')
  const load = async () => ({ default: () => null })
  const [recharge, chat] = [page('/pay', { load, feature: '充值支付' }), page('/talk/:id', { load })]
  addPages({ recharge, chat })
  for (const one of [recharge, chat]) vi.spyOn(one, 'available').mockReturnValue(false)
  const targets = ['/pay', '/pay/1', '/talk/123', '/talk', '/talking'].map(routeRedirect)
  const unavailable = (feature: string) => `/feature-unavailable?feature=${encodeURIComponent(feature)}`
  expect(targets).toEqual([unavailable('充值支付'), null, unavailable('该功能'), null, null])
})

it('says when its answers may change, also after a change of the user', () => {
  be('nobody', { started: false })
  const changed = vi.fn()
  const stop = watchRouteRedirect(changed)
  const hears = (change: () => void) => {
    changed.mockClear()
    change()
    return changed.mock.calls.length > 0
  }
  const setTeenager = (enabled: boolean) => () => teenagerModeState().set({ enabled, page: 'teenagerPage' })
  expect(hears(() => startupFinishedProvider.set(true))).toBe(true)
  expect(hears(() => sessionLoadedProvider.set(true))).toBe(true)
  expect(hears(setTeenager(true))).toBe(true)
  expect(hears(() => userScope.end())).toBe(true)
  expect(hears(setTeenager(true))).toBe(true)
  expect(hears(() => isLoggedInProvider.set(true))).toBe(true)
  stop()
  expect(hears(setTeenager(false))).toBe(false)
})
