import { createElement } from 'react'
import { callProvider } from '~/call/state/CallProvider'
import { perUser } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { showToast } from '~/ui/feedback/toast'
import { type LayerHandle, openLayer } from '~/ui/layers'
import { CallFloatWindow } from './CallFloatWindow'

const PAGE = '/phone-call'
const drawWindow = () => createElement(CallFloatWindow)
const hasPage = (pages: readonly { path: string }[]) => pages.some(({ path }) => path === PAGE)

/**
 * Keeps the user's calls in sight, from the first page of a call on. While another page is on top, whoever has opened
 * it, a small window shows the call. When it ends its page closes and the user reads why.
 */
export const callInSight = perUser((login) => {
  const call = callProvider()
  let window: LayerHandle | null = null

  const showWindow = () => {
    const isWanted = call.state.state === 'accepted' && pageStack.top?.path !== PAGE
    if (isWanted === (window !== null)) return
    window?.close()
    window = isWanted ? openLayer(drawWindow, { level: 'float', signal: login }) : null
  }
  const stops = [
    call.subscribe(({ state, endInfo }, before) => {
      if (state === 'ended' && before.state !== 'ended' && (window || hasPage(pageStack.pages))) {
        if (endInfo?.message) showToast(endInfo.message)
        if (pageStack.returnTo(PAGE)) pageStack.pop()
      }
      showWindow()
    }),
    pageStack.subscribe(({ pages }, before) => {
      // Nobody has answered yet, and nothing would show that it still rings.
      if (hasPage(before.pages) && !hasPage(pages) && call.state.state !== 'accepted') void call.hangUp()
      showWindow()
    }),
  ]
  login.addEventListener('abort', () => stops.forEach((stop) => void stop()), { once: true })
})
