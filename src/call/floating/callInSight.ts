import { createElement } from 'react'
import { callProvider } from '~/call/state/CallProvider'
import { callSession } from '~/call/state/CallSessionNotifier'
import { perUser } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import type { Page } from '~/navigation/Page'
import { showToast } from '~/ui/feedback/toast'
import { pagesThatSell } from '~/wallet/public'
import { CallFloatWindow } from './CallFloatWindow'
import { showWhileCovered } from './showWhileCovered'

const PAGE = '/phone-call'
const pageIn = (pages: readonly Page[]) => pages.find(({ path }) => path === PAGE)

/**
 * Keeps the user's calls in sight, from the first call on. While another page is on top, a small window shows the call.
 * When the call ends, the user reads why, and the call's page closes once the user has finished buying something there.
 * Pages over it stay.
 */
export const callInSight = perUser((login) => {
  const call = callProvider()
  const session = callSession()
  const selling = pagesThatSell()
  const showWindow = showWhileCovered({
    page: PAGE,
    isOn: () => call.state.phase === 'accepted',
    secondsLeft: () => (session.state.balanceWarningForPeer ? 0 : session.state.balanceWarningSeconds),
    draw: () => createElement(CallFloatWindow),
    hangUp: () => void call.hangUp(),
    signal: login,
  })
  const closePage = () => {
    const page = pageIn(pageStack.pages)
    if (page && call.state.phase === 'ended' && !selling.state.includes(page.signal))
      pageStack.close(page.key)
  }
  const options = { signal: login }
  call.subscribe(({ phase, endInfo }, before) => {
    if (phase === 'ended' && before.phase !== 'ended') {
      const wasInSight = before.phase === 'accepted' || pageIn(pageStack.pages)
      if (endInfo?.message && wasInSight) showToast(endInfo.message)
      closePage()
    }
    showWindow()
  }, options)
  session.subscribe(showWindow, options)
  selling.subscribe(closePage, options)
  pageStack.subscribe(({ pages }, before) => {
    // When the page of a call that still rings is closed, the call ends too: nothing would show that it rings.
    if (pageIn(before.pages) && !pageIn(pages) && call.state.phase !== 'accepted') void call.hangUp()
  }, options)
})
