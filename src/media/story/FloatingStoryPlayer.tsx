import { type CSSProperties, type PointerEvent, useRef, useState } from 'react'
import { frameSize } from '~/ui/frameSize'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { openStoryPlayer } from '../public'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import css from './FloatingStoryPlayer.module.css'
import { tellPlayFailure } from './storyFailures'

const [WIDTH, HEIGHT] = [116, 50]
const SIDE = 10
/** Where it first appears, above the tabs. */
const FIRST_BELOW = 110
/** A finger that moves less than this taps. */
const TAP_PX = 6

interface Place {
  readonly left: number
  readonly top: number
}
const within = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** The current story while its page is out of sight: it can be paused, closed, and opened again. */
export function FloatingStoryPlayer() {
  const item = useWatch(audioPlayerProvider, (state) => state.item)
  const playing = useWatch(audioPlayerProvider, (state) => state.playerState === 'playing')
  const frame = useWatch(frameSize)
  const [rest, setRest] = useState<{ atLeft: boolean; top: number | null }>({ atLeft: false, top: null })
  const [dragged, setDragged] = useState<Place | null>(null)
  const touch = useRef<{ x: number; y: number; from: Place } | null>(null)
  const [toggle] = useGuarded(() => audioPlayerProvider().togglePlay(), tellPlayFailure)
  if (!item) return null

  const right = frame.width - WIDTH - SIDE
  const place = dragged ?? {
    left: rest.atLeft ? SIDE : right,
    top: rest.top ?? frame.height - HEIGHT - FIRST_BELOW,
  }

  const begin = ({ target, pointerId, clientX: x, clientY: y }: PointerEvent) => {
    // A quick mouse would otherwise be gone from here with its first move.
    if (target instanceof Element) target.setPointerCapture(pointerId)
    touch.current = { x, y, from: place }
  }
  const move = (event: PointerEvent) => {
    if (!touch.current) return
    const { x, y, from } = touch.current
    const [toRight, down] = [event.clientX - x, event.clientY - y]
    if (!dragged && Math.hypot(toRight, down) < TAP_PX) return
    // From here on the finger belongs to the bubble, wherever it goes, and no button hears of it.
    if (!dragged) event.currentTarget.setPointerCapture(event.pointerId)
    setDragged({
      left: within(from.left + toRight, SIDE, right),
      top: within(from.top + down, 0, frame.height - HEIGHT),
    })
  }
  /** It comes to rest at the nearer side. */
  const end = () => {
    touch.current = null
    if (dragged) setRest({ atLeft: frame.width / 2 > dragged.left + WIDTH / 2, top: dragged.top })
    setDragged(null)
  }

  return (
    <section
      aria-label="正在收听"
      className={css.bubble}
      data-dragged={dragged !== null}
      style={{ left: place.left, '--top': `${place.top}px` } as CSSProperties}
      onPointerDown={begin}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
    >
      <button
        type="button"
        className={css.cover}
        aria-label={`打开${item.audioTitle}`}
        onClick={() => openStoryPlayer(item.audioId, true)}
      >
        <NetworkImageView
          key={item.audioCoverUrl}
          url={item.audioCoverUrl}
          width={40}
          height={40}
          radius="50%"
          eager
          className={css.disc}
          style={{ animationPlayState: playing ? 'running' : 'paused' }}
          placeholder={<CoverSign />}
          errorView={<CoverSign />}
        />
      </button>
      <button type="button" className={css.button} aria-label={playing ? '暂停' : '播放'} onClick={toggle}>
        <Asset
          name={`assets/images/theater/ic_listen_float_${playing ? 'stop' : 'play'}.png`}
          width={20}
          height={20}
          fallback={<Icon name={playing ? 'pause' : 'play'} size={20} />}
        />
      </button>
      <button
        type="button"
        className={css.button}
        aria-label="关闭"
        onClick={() => void audioPlayerProvider().stop()}
      >
        <Asset
          name="assets/images/theater/icon_close_white_01.png"
          width={20}
          height={20}
          fallback={<Icon name="close" size={20} />}
        />
      </button>
    </section>
  )
}

const CoverSign = () => (
  <span className={css.sign}>
    <Icon name="speaker" size={18} />
  </span>
)
