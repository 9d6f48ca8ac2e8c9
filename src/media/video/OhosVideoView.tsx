import { useEffect, useRef, useState } from 'react'
import { useInSight, useShown } from '~/ui/useShown'
import { usePlaying, useVideoPlayer } from './useVideoPlayer'
import { VideoBox, type VideoFit } from './VideoBox'
import { VideoCover } from './VideoCover'

export interface VideoViewProps {
  url: string
  coverUrl: string
  /** A picture that is there sooner than the cover. */
  firstUrl?: string
  /** The film plays as long as the user can see it. */
  active: boolean
  fit?: VideoFit
  /** Width by height; without it the view fills its parent. */
  aspectRatio?: number
  /** A sign on the cover that there is a film to play. */
  showPlayIcon?: boolean
  /** Whoever places the view draws the cover himself. */
  externalCover?: boolean
}

/** HarmonyOS gives each film a player of its own, from its first playing on. */
export function OhosVideoView({ url, active, fit = 'contain', externalCover, ...rest }: VideoViewProps) {
  const place = useRef<HTMLSpanElement>(null)
  const inSight = useInSight(place)
  const playing = useShown() && inSight && active
  const [begun, setBegun] = useState(playing)
  useEffect(() => {
    if (playing) setBegun(true)
  }, [playing])
  const [player, { drawn, failed }] = useVideoPlayer({ url, muted: true, needed: begun })
  usePlaying(player, playing, failed)
  return (
    <VideoBox
      ref={place}
      player={player}
      fit={fit}
      covered={failed || (!externalCover && !(active && drawn))}
      cover={
        <VideoCover
          url={rest.coverUrl}
          firstUrl={rest.firstUrl}
          fit={fit}
          failed={failed}
          showPlayIcon={rest.showPlayIcon}
        />
      }
      aspectRatio={rest.aspectRatio}
    />
  )
}
