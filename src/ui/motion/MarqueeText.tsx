import { type CSSProperties, useLayoutEffect, useRef, useState } from 'react'
import { useResting } from '../useResting'
import css from './MarqueeText.module.css'

/** The speed in pixels a second. */
const SPEED = 30

/** A line of text that passes by when it is wider than its space, and rests while nobody touches the phone. */
export function MarqueeText({ text, style }: { text: string; style?: CSSProperties }) {
  const space = useRef<HTMLDivElement>(null)
  const line = useRef<HTMLSpanElement>(null)
  const [way, setWay] = useState(0)
  const isResting = useResting()
  /** Whether the line has come round since the last touch, and now stands still. */
  const [isStill, setStill] = useState(false)
  if (isStill && !isResting) setStill(false)

  useLayoutEffect(() => {
    const measure = () => {
      const available = space.current?.clientWidth ?? 0
      const width = line.current?.getBoundingClientRect().width ?? 0
      setWay(available > 0 && width > available + 0.5 ? width + 24 : 0)
    }
    const observer = new ResizeObserver(measure)
    if (space.current) observer.observe(space.current)
    if (line.current) observer.observe(line.current)
    return () => observer.disconnect()
  }, [])

  return (
    <div ref={space} className={css.window} style={style}>
      <div
        className={`${css.row} ${way > 0 && !isStill ? css.moving : ''}`}
        style={{ ['--time' as string]: `${way / SPEED}s` }}
        onAnimationIteration={() => setStill(isResting)}
      >
        <span ref={line}>{text}</span>
        {way > 0 && <span aria-hidden="true">{text}</span>}
      </div>
    </div>
  )
}
