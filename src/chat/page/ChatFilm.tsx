import type { ReactNode } from 'react'
import { useShown } from '~/media/video/useShown'
import { usePlaying, useVideoPlayer } from '~/media/video/useVideoPlayer'
import { VideoBox } from '~/media/video/VideoBox'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'

/** A silent film behind the messages, over and over; the cover stands for it until its first picture is there. */
export function ChatFilm({ url, cover }: { url: string; cover: ReactNode }) {
  const isShown = useShown()
  const [player, { drawn, failed }] = useVideoPlayer({ url, muted: true, needed: !wantsLessMotion() })
  usePlaying(player, isShown, failed)
  return <VideoBox player={player} fit="cover" covered={failed || !drawn} cover={cover} failed={false} />
}
