import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { currentMainTabProvider } from '~/core/appState'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { type LayerHandle, openLayer } from '~/ui/layers'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { mayShowTopNotice } from './mayShowTopNotice'
import css from './TopNotice.module.css'

export interface TopNoticeOptions {
  title: string
  text: string
  picture?: string
  buttonText?: string
  /** Runs on a tap anywhere on the notice. */
  onTap?: () => void
  ms?: number
}

const STAY_MS = 4000
const SWIPE = 24
let shown: LayerHandle | null = null

/**
 * A notice at the top edge that goes by itself, and with the login session; a newer one takes its place, a
 * swipe sends it away. Nothing happens where no notice may lie over the page.
 */
export function showTopNotice(options: TopNoticeOptions): void {
  if (!mayShowTopNotice()) return
  shown?.remove()
  const handle = openLayer(() => <TopNotice {...options} close={() => handle.close()} />, {
    level: 'float',
    signal: userScope.signal,
  })
  shown = handle
}

function TopNotice({
  title,
  text,
  picture,
  buttonText,
  onTap,
  ms = STAY_MS,
  close,
}: TopNoticeOptions & { close: () => void }) {
  const [lift, setLift] = useState(0)
  const start = useRef<number | null>(null)
  useEffect(() => {
    const timer = setTimeout(close, ms)
    return () => clearTimeout(timer)
  }, [close, ms])
  useEffect(() => {
    const look = () => mayShowTopNotice() || close()
    const stops = [pageStack.subscribe(look), currentMainTabProvider().subscribe(look)]
    return () => stops.forEach((stop) => void stop())
  }, [close])

  const move = (event: PointerEvent) => {
    if (start.current !== null) setLift(Math.min(0, event.clientY - start.current))
  }
  const end = () => {
    if (start.current === null) return
    start.current = null
    if (lift < -SWIPE) close()
    else setLift(0)
  }
  return (
    <button
      type="button"
      className={css.notice}
      style={{ translate: `0 ${lift}px` }}
      onPointerDown={(event) => {
        start.current = event.clientY
      }}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
      onClick={() => {
        if (lift < -SWIPE) return
        close()
        onTap?.()
      }}
    >
      {picture !== undefined && <AvatarView url={picture} size={44} />}
      <span className={css.texts}>
        <strong>{title}</strong>
        <span>{text}</span>
      </span>
      {buttonText && <span className={css.button}>{buttonText}</span>}
    </button>
  )
}
