import type { ReactNode } from 'react'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { useShown } from '~/ui/useShown'
import { usePlaying, useVideoPlayer } from './useVideoPlayer'
import { VideoBox } from './VideoBox'

/**
 * A silent film behind a page, played in a loop. It pauses while the page is covered or left alone. The cover is shown
 * until the film's first picture is there, and always for users who want less motion.
 */
export function BackgroundFilm({ url, cover }: { url: string; cover: ReactNode }) {
  const isShown = useShown()
  const [player, film] = useVideoPlayer({ url, muted: true, needed: !wantsLessMotion() })
  usePlaying(player, isShown, film)
  return <VideoBox player={player} fit="cover" covered={film.failed || !film.drawn} cover={cover} />
}
