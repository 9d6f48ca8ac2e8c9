import { useLayoutEffect, useRef, useState } from 'react'
import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { openLayer } from '~/ui/layers'
import css from './showCopyMenu.module.css'

const WIDTH = 64
const HEIGHT = 46
const MARGIN = 8
const TICK_MS = 10

/** Offers to copy the text of a bubble that has been pressed long. */
export function showCopyMenu(text: string, bubble: DOMRect, signal: AbortSignal): void {
  platform.vibration.vibrate(TICK_MS)
  const menu = openLayer(() => <CopyMenu bubble={bubble} onCopy={copy} onClose={menu.remove} />, {
    onBack: () => menu.remove(),
    signal,
  })
  const copy = async () => {
    menu.remove()
    await platform.clipboard.write(text)
    if (!signal.aborted) showToast('已复制')
  }
}

interface Props {
  bubble: DOMRect
  onCopy: () => void
  onClose: () => void
}

function CopyMenu({ bubble, onCopy, onClose }: Props) {
  const screen = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState<{ x: number; y: number; below: boolean } | null>(null)
  useLayoutEffect(() => {
    if (screen.current) setPlace(placeOf(bubble, screen.current))
  }, [bubble])

  return (
    <div
      ref={screen}
      className={css.screen}
      onPointerDown={(event) => event.target === event.currentTarget && onClose()}
    >
      {place && (
        <button
          type="button"
          className={css.menu}
          data-below={place.below}
          style={{ left: place.x, top: place.y }}
          onClick={onCopy}
        >
          复制
        </button>
      )}
    </div>
  )
}

/** Above the middle of the bubble; below it where the screen ends. */
function placeOf(bubble: DOMRect, element: HTMLElement) {
  const screen = element.getBoundingClientRect()
  const safeTop = Number.parseFloat(getComputedStyle(element).paddingTop)
  const middle = bubble.left - screen.left + bubble.width / 2
  const x = Math.min(Math.max(middle - WIDTH / 2, MARGIN), screen.width - WIDTH - MARGIN)
  const above = bubble.top - screen.top + 4 - HEIGHT
  const below = above < safeTop + MARGIN
  return { x, y: below ? bubble.bottom - screen.top - 4 : above, below }
}
