import { type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { useGuarded } from '../useGuarded'
import css from './PullToRefresh.module.css'
import { trackPull } from './trackPull'

/** The place of the spinner during a refresh, in px from the top. */
const SPINNER_AT = 60
/** The length of a pull that refreshes. */
const FAR_ENOUGH = 80

interface Props {
  children: ReactNode
  onRefresh: () => Promise<unknown>
  /** The element that scrolls. */
  scroller?: RefObject<HTMLDivElement | null>
  onScroll?: () => void
  /** 0 for content without controls, so that the area itself gets the focus and keys scroll it. */
  tabIndex?: 0 | undefined
  className?: string
}

/** A scrolling area that refreshes when it is pulled down past its top, by finger or by mouse. */
export function PullToRefresh({ children, onRefresh, scroller, onScroll, tabIndex, className }: Props) {
  const own = useRef<HTMLDivElement>(null)
  const area = scroller ?? own
  const mark = useRef<HTMLDivElement>(null)
  const [refresh, busy] = useGuarded(onRefresh)

  useEffect(() => {
    const sign = mark.current
    if (!area.current || !sign || busy) return
    return trackPull(area.current, {
      // The spinner moves half as fast as the finger, and slower the further it is pulled.
      onPull(distance) {
        sign.dataset.held = 'true'
        const way = 84 * (1 - Math.exp(-distance / 140))
        sign.style.transform = `translateY(${way}px) rotate(${distance * 2}deg)`
      },
      onRelease(distance) {
        sign.dataset.held = 'false'
        sign.style.transform = ''
        if (distance > FAR_ENOUGH) void refresh()
      },
    })
  }, [area, busy, refresh])

  return (
    <div className={`${css.box} ${className ?? ''}`}>
      <div
        ref={mark}
        className={css.mark}
        data-busy={busy}
        style={{ transform: busy ? `translateY(${SPINNER_AT}px)` : undefined }}
      >
        <LoadingSpinner kind="footer" stroke={2.5} />
      </div>
      <div ref={area} className={css.scroller} data-scroller tabIndex={tabIndex} onScroll={onScroll}>
        {children}
      </div>
    </div>
  )
}
