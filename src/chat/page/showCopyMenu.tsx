import { useLayoutEffect, useRef, useState } from 'react'
import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { openLayer } from '~/ui/layers'
import css from './showCopyMenu.module.css'

const WIDTH = 64
const HEIGHT = 46
const MARGIN = 8
const TICK_MS = 10

interface Options {
  /** The bubble's place on the screen. */
  bubble: DOMRect
  isByKey: boolean
  signal: AbortSignal
}

/**
 * Opens a menu to copy the text of a bubble, after a long press or by keys. Only for keys the menu gets the focus:
 * after a long press the phone would close its keyboard, and the bubble would move.
 */
export function showCopyMenu(text: string, { bubble, isByKey, signal }: Options): void {
  platform.vibration.vibrate(TICK_MS)
  // After a long press the menu is removed at once, since it has no focus to give back.
  const close = () => (isByKey ? menu.close() : menu.remove())
  const menu = openLayer(() => <CopyMenu bubble={bubble} onCopy={copy} onClose={close} isByKey={isByKey} />, {
    modal: isByKey,
    onBack: close,
    signal,
  })
  const copy = async () => {
    close()
    await platform.clipboard.write(text)
    if (!signal.aborted) showToast('已复制')
  }
}

interface Props {
  bubble: DOMRect
  isByKey: boolean
  onCopy: () => void
  onClose: () => void
}

function CopyMenu({ bubble, isByKey, onCopy, onClose }: Props) {
  const screen = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState<{ x: number; y: number; below: boolean } | null>(null)
  useLayoutEffect(() => {
    if (screen.current) setPlace(placeOf(bubble, screen.current))
  }, [bubble])

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a press beside the menu closes it; keys have Escape
    <div
      ref={screen}
      className={css.screen}
      onPointerDown={(event) => event.target === event.currentTarget && onClose()}
      // Keeps the focus in the text field: browsers send this event, too, when the finger that has opened the menu
      // lifts.
      onMouseDown={(event) => event.preventDefault()}
    >
      {place && (
        <button
          type="button"
          // biome-ignore lint/a11y/noAutofocus: the menu has nothing else
          autoFocus={isByKey}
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

/** The place of the menu: above the middle of the bubble, or below it at the screen's edge. */
function placeOf(bubble: DOMRect, element: HTMLElement) {
  const screen = element.getBoundingClientRect()
  const safeTop = Number.parseFloat(getComputedStyle(element).paddingTop)
  const middle = bubble.left - screen.left + bubble.width / 2
  const x = Math.min(Math.max(middle - WIDTH / 2, MARGIN), screen.width - WIDTH - MARGIN)
  const above = bubble.top - screen.top + 4 - HEIGHT
  const below = above < safeTop + MARGIN
  return { x, y: below ? bubble.bottom - screen.top - 4 : above, below }
}
