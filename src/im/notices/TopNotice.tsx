import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { currentMainTabProvider } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { userScope } from '~/core/userScope'
import { pageStack } from '~/navigation/navigation'
import { say } from '~/ui/feedback/say'
import { isFocusedByKeys } from '~/ui/helpers/isFocusedByKeys'
import { type LayerHandle, openLayer } from '~/ui/layers'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useMeantTaps } from '~/ui/useMeantTaps'
import { useWatch } from '~/ui/useWatch'
import { mayShowTopNotice } from './mayShowTopNotice'
import css from './TopNotice.module.css'

export interface TopNoticeOptions {
  /** Whose message it tells of. Further ones of the same person only change the words of the notice in sight. */
  from?: string
  title: string
  text: string
  picture?: string
  buttonText?: string
  /** Called for a tap anywhere on the notice. */
  onTap?: () => void
  ms?: number
}

const STAY_MS = 4000
const SWIPE = 24

interface Shown {
  readonly handle: LayerHandle
  readonly notice: Value<TopNoticeOptions>
  /** Whether the user holds the notice, or has reached it by keys. */
  readonly isHeld: { current: boolean }
}
let shown: Shown | null = null
/** Shows the newest notice that came while the one in sight was held. */
let showNext: (() => void) | null = null

/**
 * Shows a notice below the bar of the page, whose buttons stay free. It goes by itself, with a swipe, at the end of the
 * login session, or when a newer notice takes its place. While the user holds it, or has reached it by keys, it stays.
 * Does nothing on pages over which no notice may lie.
 */
export function showTopNotice(options: TopNoticeOptions): void {
  if (!mayShowTopNotice()) return
  say(`${options.title}：${options.text}`)
  const { signal } = userScope
  const show = () => {
    showNext = null
    const isSame = options.from !== undefined && options.from === shown?.notice.state.from
    if (isSame && shown?.handle.open) return shown.notice.set(options)
    shown?.handle.remove()
    shown = openNotice(options, signal)
  }
  if (shown?.handle.open && shown.isHeld.current) showNext = show
  else show()
}

function openNotice(options: TopNoticeOptions, signal: AbortSignal): Shown {
  const isHeld = { current: false }
  const notice = new Value(options)
  const close = () => handle.close()
  const view = () => <TopNotice notice={notice} isHeld={isHeld} close={close} />
  const onClosed = () => {
    const show = showNext
    showNext = null
    if (!signal.aborted && mayShowTopNotice()) show?.()
  }
  const handle = openLayer(view, { level: 'float', signal, onClosed })
  return { handle, notice, isHeld }
}

function TopNotice({
  notice,
  isHeld,
  close,
}: Pick<Shown, 'notice' | 'isHeld'> & { readonly close: () => void }) {
  const options = useWatch(notice)
  const { title, text, picture, buttonText, onTap } = options
  const isMeant = useMeantTaps()
  const isOverCall = useWatch(pageStack, ({ pages }) => pages.at(-1)?.path === '/phone-call')
  const [lift, setLift] = useState(0)
  const [isTouched, setTouched] = useState(false)
  const [hasFocus, setHasFocus] = useState(false)
  const start = useRef<number | null>(null)
  const stays = isTouched || hasFocus
  useEffect(() => {
    isHeld.current = stays
    if (stays) return
    const { ms = STAY_MS } = options
    const timer = setTimeout(close, ms)
    return () => clearTimeout(timer)
  }, [close, options, stays, isHeld])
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
    setTouched(false)
    if (lift < -SWIPE) close()
    else setLift(0)
  }
  return (
    <button
      type="button"
      className={css.notice}
      style={{ translate: `0 ${lift}px` }}
      data-over-call={isOverCall}
      aria-disabled={!isMeant}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        start.current = event.clientY
        setTouched(true)
      }}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
      // Only a focus by keys counts: after a click the focus stays here, and would keep the notice for good.
      onFocus={({ currentTarget }) => setHasFocus(isFocusedByKeys(currentTarget))}
      onBlur={() => setHasFocus(false)}
      onClick={() => {
        if (!isMeant || lift < -SWIPE) return
        onTap?.()
        close()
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
