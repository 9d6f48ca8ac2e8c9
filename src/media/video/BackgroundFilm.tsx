import type { ReactNode } from 'react'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { usePlaying, useVideoPlayer } from './useVideoPlayer'
import { useWatched } from './useWatched'
import { VideoBox } from './VideoBox'

/**
 * A silent film behind a page, played in a loop. It pauses while the page is covered or left alone. The cover is shown until the
 * film's first picture is there, and always for users who want less motion.
 */
export function BackgroundFilm({ url, cover }: { url: string; cover: ReactNode }) {
  const isWatched = useWatched()
  const [player, { drawn, failed }] = useVideoPlayer({ url, muted: true, needed: !wantsLessMotion() })
  usePlaying(player, isWatched, failed)
  return <VideoBox player={player} fit="cover" covered={failed || !drawn} cover={cover} />
}
