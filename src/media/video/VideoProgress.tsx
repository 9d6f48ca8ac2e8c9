import { type CSSProperties, useEffect, useState } from 'react'
import type { VideoPlayer } from '~/platform/video'
import { formatCallDuration } from '~/ui/helpers/text'
import css from './VideoProgress.module.css'

interface Props {
  player: VideoPlayer
  playing: boolean
  /** Length in ms. */
  duration: number
}

/** Writes a time, given in ms, as "mm:ss" without its hours. */
const timeText = (ms: number) => formatCallDuration((ms / 1000) % 3600)

/** The position in the film, with a slider to change it. */
export function VideoProgress({ player, playing, duration }: Props) {
  const [position, setPosition] = useState(0)
  const [dragged, setDragged] = useState<number | null>(null)
  useEffect(() => {
    const read = () => setPosition(Math.min(player.position, duration))
    read()
    if (!playing) return
    let frame = requestAnimationFrame(function follow() {
      read()
      frame = requestAnimationFrame(follow)
    })
    return () => cancelAnimationFrame(frame)
  }, [player, playing, duration])

  const shown = dragged ?? position
  const drop = () => {
    if (dragged === null) return
    player.seek(dragged)
    setPosition(dragged)
    setDragged(null)
  }
  return (
    <>
      <span className={css.time}>{timeText(shown)}</span>
      <input
        type="range"
        aria-label="播放进度"
        aria-valuetext={timeText(shown)}
        className={css.slider}
        style={{ '--played': duration > 0 ? shown / duration : 0 } as CSSProperties}
        disabled={duration < 1}
        min={0}
        max={Math.max(duration, 1)}
        step="any"
        value={shown}
        onChange={(event) => setDragged(event.target.valueAsNumber)}
        onPointerUp={drop}
        onPointerCancel={drop}
        onKeyUp={drop}
        onBlur={drop}
      />
      <span className={css.time}>{timeText(duration)}</span>
    </>
  )
}
