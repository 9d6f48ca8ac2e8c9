import { type ReactNode, type Ref, useLayoutEffect, useRef } from 'react'
import type { VideoPlayer } from '~/platform/video'
import css from './VideoBox.module.css'

/** The whole film, or the whole box. */
export type VideoFit = 'contain' | 'cover'

interface Props {
  /** The player whose picture stands here; null while another place has the player. */
  player: VideoPlayer | null
  fit: VideoFit
  /** Something else than the film's picture is to be seen. */
  covered: boolean
  /** What that is. */
  cover: ReactNode
  /** Width by height; the box takes its parent's size without it. */
  aspectRatio?: number
  ref?: Ref<HTMLSpanElement>
}

/** A film's place: its picture, and over it the cover until the film is there. */
export function VideoBox({ player, fit, covered, cover, aspectRatio, ref }: Props) {
  const place = useRef<HTMLSpanElement>(null)
  useLayoutEffect(() => {
    const box = place.current
    if (!player || !box) return
    box.append(player.view)
    return () => {
      // By then it may stand in another box.
      if (player.view.parentNode === box) player.view.remove()
    }
  }, [player])
  return (
    <span ref={ref} className={css.box} style={{ aspectRatio, height: aspectRatio ? 'auto' : '100%' }}>
      <span ref={place} className={css.picture} data-fit={fit} />
      <span className={css.cover} data-shown={covered}>
        {cover}
      </span>
    </span>
  )
}
