import { type ReactNode, type Ref, useLayoutEffect, useRef } from 'react'
import type { VideoPlayer } from '~/platform/video'
import css from './VideoBox.module.css'

/** Shows the whole film in the box ("contain"), or fills the whole box ("cover"). */
export type VideoFit = 'contain' | 'cover'

interface Props {
  /** The player whose picture is shown here; null while another place has the player. */
  player: VideoPlayer | null
  fit: VideoFit
  /** Whether the cover hides the film's picture. */
  covered: boolean
  /** What is shown over the film's picture. */
  cover: ReactNode
  /** The box's width divided by its height; without it the box fills its parent. */
  aspectRatio?: number
  ref?: Ref<HTMLSpanElement>
}

/** The box of a film: its picture, and over it the cover until the film can be seen. */
export function VideoBox({ player, fit, covered, cover, aspectRatio, ref }: Props) {
  const place = useRef<HTMLSpanElement>(null)
  useLayoutEffect(() => {
    const box = place.current
    if (!player || !box) return
    box.append(player.view)
    return () => {
      // The player's picture may have moved to another box by then.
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
