import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { platform } from '~/platform/current'
import { NO_VIDEO, type VideoPlayer, type VideoState } from '~/platform/video'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { filmAddress } from './filmAddress'
import { useLeftAlone } from './useLeftAlone'

const nothing = { state: NO_VIDEO, subscribe: () => () => {} }

interface Wishes {
  url: string
  muted: boolean
  /** Whether the view needs a player now; without it, there is none. */
  needed?: boolean
}

/** Gives the view a player of its own for a film. After a failure, loads the film again when the network is back. */
export function useVideoPlayer({ url, muted, needed = true }: Wishes): [VideoPlayer | null, VideoState] {
  const [player, setPlayer] = useState<VideoPlayer | null>(null)
  useEffect(() => {
    if (!needed || url.trim() === '') return
    const own = platform.video.createPlayer({ muted })
    own.load(filmAddress(url))
    setPlayer(own)
    return () => {
      setPlayer(null)
      own.dispose()
    }
  }, [url, muted, needed])

  const state = useWatch(player ?? nothing)
  const { failed } = state
  useMoments([moments.networkBack], () => failed && player?.load(filmAddress(url)))
  return [player, state]
}

/** Plays or pauses a silent film. It also pauses while the phone is left alone, and keeps its picture then. */
export function usePlaying(
  player: VideoPlayer | null,
  wanted: boolean,
  { duration, failed }: VideoState,
): void {
  const isLeftAlone = useLeftAlone(duration)
  const playing = wanted && !isLeftAlone
  useEffect(() => {
    if (!player || failed) return
    // If the browser wants a touch first, the film stays paused.
    if (playing) void player.play().catch(() => {})
    else player.pause()
  }, [player, playing, failed])
}
