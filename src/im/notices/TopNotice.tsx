import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { currentMainTabProvider, teenagerModeState } from '~/core/appState'
import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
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
/** Pause before the next message is told of: taps on what lies below the notices get through. */
const PAUSE_MS = 3000
const SWIPE = 24

interface Shown {
  readonly handle: LayerHandle
  readonly notice: Value<TopNoticeOptions>
  /** Whether the user holds the notice, or has reached it by keys. */
  readonly isHeld: { current: boolean }
}

/** The notices at the top, one at a time. They leave pauses, in which taps reach what lies below. */
class TopNotices {
  #shown: Shown | null = null
  /** The newest notice that came while the user held the one in sight. */
  #next: TopNoticeOptions | null = null
  /** The newest message that came from somebody else while a notice was in sight, or from anybody in the pause. */
  #message: TopNoticeOptions | null = null
  #pause: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly signal: AbortSignal) {
    for (const place of [pageStack, currentMainTabProvider(), teenagerModeState()]) {
      place.subscribe(() => mayShowTopNotice() || this.#clear(), { signal })
    }
  }

  show(options: TopNoticeOptions): void {
    const inSight = this.#shown?.handle.open ? this.#shown : null
    if (options.from === undefined) {
      if (inSight?.isHeld.current) this.#next = options
      else this.#open(options)
    } else if (options.from === inSight?.notice.state.from) inSight.notice.set(options)
    else if (inSight || this.#pause) this.#message = options
    else this.#open(options)
  }

  #open(options: TopNoticeOptions): void {
    this.#next = null
    this.#shown?.handle.remove()
    clearTimeout(this.#pause)
    const isHeld = { current: false }
    const notice = new Value(options)
    const close = () => handle.close()
    const view = () => <TopNotice notice={notice} isHeld={isHeld} close={close} />
    const onClosed = () => (this.#next ? this.#open(this.#next) : this.#rest())
    const handle = openLayer(view, { level: 'float', signal: this.signal, onClosed })
    this.#shown = { handle, notice, isHeld }
  }

  #rest(): void {
    this.#pause = setTimeout(() => {
      this.#pause = undefined
      const message = this.#message
      this.#message = null
      if (message) this.#open(message)
    }, PAUSE_MS)
  }

  #clear(): void {
    this.#next = null
    this.#message = null
    this.#shown?.handle.close()
  }
}

const topNotices = perUser((signal) => new TopNotices(signal))

/**
 * Shows a notice below the bar of the page, whose buttons stay free. It goes by itself, with a swipe, at the end of the
 * login session, or when a newer notice takes its place; while the user holds it, or has reached it by keys, it stays.
 * Messages replace no notice: a further one of the same person changes its words, the newest of the others comes after a
 * pause. Does nothing on pages over which no notice may lie.
 */
export function showTopNotice(options: TopNoticeOptions): void {
  if (!mayShowTopNotice()) return
  say(`${options.title}：${options.text}`)
  topNotices().show(options)
}

function TopNotice({
  notice,
  isHeld,
  close,
}: Pick<Shown, 'notice' | 'isHeld'> & { readonly close: () => void }) {
  const { title, text, picture, buttonText, onTap, ms = STAY_MS } = useWatch(notice)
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
    const timer = setTimeout(close, ms)
    return () => clearTimeout(timer)
  }, [close, ms, stays, isHeld])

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
