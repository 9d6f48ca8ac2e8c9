// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { chatMessage } from '~/testing/messages'
import { useNewestInView } from './useNewestInView'

test.each([
  ['whose end the browser has come back to while it glides stays at its end', 900, true],
  ['in which the user has scrolled up stays where they read', 700, false],
])('a chat %s when a message comes', (_, scrollTop, follows) => {
  const first = chatMessage({ localId: '1' })
  const { result, rerender } = renderHook((rows) => useNewestInView(rows, () => {}), {
    initialProps: [first],
  })
  const area = { scrollTop: 1000, scrollHeight: 1538, clientHeight: 500 }
  const view = { scrollSize: 1500, viewportSize: 500, scrollOffset: 1000 }
  Object.assign(result.current.scroller, { current: area })
  Object.assign(result.current.list, { current: view })
  result.current.onResize()
  result.current.onScroll()

  // The rows turn out to be smaller, and a new one glides in.
  Object.assign(view, { scrollSize: 1362 })
  Object.assign(area, { scrollTop, scrollHeight: 1400 + 127 })
  result.current.onScroll()
  area.scrollHeight = 1464
  rerender([first, chatMessage({ localId: '2' })])
  expect(area.scrollTop).toBe(follows ? 1464 : scrollTop)
})
