import { useEffect, useRef, useState } from 'react'
import { useInSight, useShown } from '~/ui/useShown'
import { usePlaying, useVideoPlayer } from './useVideoPlayer'
import { VideoBox, type VideoFit } from './VideoBox'
import { VideoCover } from './VideoCover'

export interface VideoViewProps {
  url: string
  coverUrl: string
  /** A picture that is loaded sooner than the cover, and shown until then. */
  firstUrl?: string
  /** Whether the film plays while the user can see it. */
  active: boolean
  fit?: VideoFit
  /** The film's width divided by its height; without it the view fills its parent. */
  aspectRatio?: number
  /** Whether the cover has a play icon. */
  showPlayIcon?: boolean
  /** Whether the parent view draws the cover. */
  externalCover?: boolean
}

/** A film on HarmonyOS, where each film has a player of its own from the first time it plays. */
export function OhosVideoView({ url, active, fit = 'contain', externalCover, ...rest }: VideoViewProps) {
  const place = useRef<HTMLSpanElement>(null)
  const inSight = useInSight(place)
  const playing = useShown() && inSight && active
  const [begun, setBegun] = useState(playing)
  useEffect(() => {
    if (playing) setBegun(true)
  }, [playing])
  const [player, film] = useVideoPlayer({ url, muted: true, needed: begun })
  usePlaying(player, playing, film)
  return (
    <VideoBox
      ref={place}
      player={player}
      fit={fit}
      covered={film.failed || (!externalCover && !(active && film.drawn))}
      cover={
        <VideoCover
          url={rest.coverUrl}
          firstUrl={rest.firstUrl}
          fit={fit}
          failed={film.failed}
          showPlayIcon={rest.showPlayIcon}
        />
      }
      aspectRatio={rest.aspectRatio}
    />
  )
}
