import { teenagerModeState } from '~/core/appState'
import {
  currentSessionProvider,
  isLoggedInProvider,
  sessionLoadedProvider,
  startupFinishedProvider,
  userTokenProvider,
} from '~/core/session'
import { userScope } from '~/core/userScope'
import { featureNameOf, isFeatureGated } from './featureGates'

const openToAll = new Set(['/login', '/phone-login', '/webview'])
const untilComplete = new Set(['/login', '/phone-login', '/fill-information'])

const hasStarted = () => startupFinishedProvider.state && sessionLoadedProvider.state

/**
 * The guard, which every navigation passes: gives the path to open in place of this one; null when this one may be
 * opened.
 */
export function routeRedirect(path: string): string | null {
  if (isFeatureGated(path)) return `/feature-unavailable?feature=${encodeURIComponent(featureNameOf(path))}`
  if (!hasStarted()) return path === '/welcome' ? null : '/welcome'

  const loggedIn = isLoggedInProvider.state
  if (path === '/welcome') return loggedIn ? '/' : '/login'
  if (path !== '/youth-mode' && teenagerModeState().state.enabled) return '/youth-mode?isEnabled=1'
  if (!loggedIn && !userTokenProvider.state && !openToAll.has(path)) return '/login'
  if (loggedIn && currentSessionProvider.state?.regComplete && untilComplete.has(path)) return '/'
  return null
}

/** Runs the listener whenever the guard's answers may have changed. */
export function watchRouteRedirect(changed: () => void): () => void {
  let stopTeenagerMode = () => {}
  const followTeenagerMode = () => {
    stopTeenagerMode()
    // The lock for children is stored, and the store is open only after the start.
    stopTeenagerMode = hasStarted() ? teenagerModeState().subscribe(changed) : () => {}
  }
  const started = () => {
    followTeenagerMode()
    changed()
  }
  followTeenagerMode()
  const stops = [
    startupFinishedProvider.subscribe(started),
    sessionLoadedProvider.subscribe(started),
    isLoggedInProvider.subscribe(changed),
    userTokenProvider.subscribe(changed),
    currentSessionProvider.subscribe(changed),
    userScope.onEnd(started),
    () => stopTeenagerMode(),
  ]
  return () => {
    for (const stop of stops) stop()
  }
}
