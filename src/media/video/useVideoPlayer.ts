import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { platform } from '~/platform/current'
import { NO_VIDEO, type VideoPlayer, type VideoState } from '~/platform/video'
import { useWatch } from '~/ui/useWatch'
import { filmAddress } from './filmAddress'

const nothing = { state: NO_VIDEO, subscribe: () => () => {} }

interface Wishes {
  url: string
  muted: boolean
  /** While it is false there is no player. */
  needed?: boolean
}

/** A player of the view's own for one film at a time. What could not be had is tried again when the network is back. */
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
  useEffect(() => {
    if (player && failed) return moments.networkBack.add(() => player.load(filmAddress(url)))
  }, [player, failed, url])
  return [player, state]
}

/** Lets a silent film run or stand. */
export function usePlaying(player: VideoPlayer | null, playing: boolean, failed: boolean): void {
  useEffect(() => {
    if (!player || failed) return
    // A browser that wants a touch first leaves the film standing.
    if (playing) void player.play().catch(() => {})
    else player.pause()
  }, [player, playing, failed])
}
