import { log } from '../../log'
import type { MediaKeys, NowPlaying } from '../../Platform'

/** The length of a jump for keys that don't name one, in seconds. */
const JUMP_S = 15

/** Has the browser show the present sound on the locked screen, and passes its keys on. */
export function showPlaying(now: NowPlaying | null, keys: MediaKeys): void {
  const session = navigator.mediaSession
  if (!session) return
  const actions: Partial<Record<MediaSessionAction, MediaSessionActionHandler>> = {
    play: keys.play,
    pause: keys.pause,
    seekbackward: ({ seekOffset }) => keys.seekBy(-1000 * (seekOffset ?? JUMP_S)),
    seekforward: ({ seekOffset }) => keys.seekBy(1000 * (seekOffset ?? JUMP_S)),
    seekto: ({ seekTime }) => keys.seekTo(1000 * (seekTime ?? 0)),
  }
  try {
    for (const [action, handle] of Object.entries(actions))
      session.setActionHandler(action as MediaSessionAction, now && handle)
    session.playbackState = now ? (now.playing ? 'playing' : 'paused') : 'none'
    session.setPositionState(
      now && now.duration > 0
        ? { duration: now.duration / 1000, position: Math.min(now.position, now.duration) / 1000 }
        : undefined,
    )
    // New data would make the browser fetch the picture again, so they are set only for another sound.
    if (session.metadata?.title !== now?.title) session.metadata = now && metadataOf(now)
  } catch (error) {
    log.error('Media keys', error)
  }
}

const metadataOf = ({ title, artist, picture }: NowPlaying) =>
  new MediaMetadata({ title, artist, artwork: picture ? [{ src: picture, sizes: '600x600' }] : [] })
