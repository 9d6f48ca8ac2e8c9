import { useCallback, useEffect, useRef } from 'react'
import { takeSound } from '~/core/takeSound'
import { NavBar } from '~/ui/controls/NavBar'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Icon } from '~/ui/pictures/Icon'
import { useShown } from '~/ui/useShown'
import { filmAddress } from './filmAddress'
import { useVideoPlayer } from './useVideoPlayer'
import { VideoBox } from './VideoBox'
import { VideoCover } from './VideoCover'
import css from './VideoPreviewPage.module.css'
import { VideoProgress } from './VideoProgress'

interface Props {
  videoUrl: string
  coverUrl: string
}

/** A film on the whole screen, with its sound. A tap pauses it or lets it go on. */
export default function VideoPreviewPage({ videoUrl, coverUrl }: Props) {
  const [player, { playing, drawn, ...state }] = useVideoPlayer({ url: videoUrl, muted: false })
  const failed = state.failed || videoUrl.trim() === ''
  const pause = useCallback(() => player?.pause(), [player])
  const play = useCallback(() => {
    // If the browser wants a touch first, the user can tap the play button.
    if (player && takeSound(pause)) void player.play().catch(() => {})
  }, [player, pause])

  // The film begins by itself only once: after a call or another page the user taps to go on.
  const shown = useShown()
  const begun = useRef(false)
  useEffect(() => {
    if (!player) return
    if (!shown) player.pause()
    else if (!begun.current) {
      begun.current = true
      play()
    }
  }, [player, shown, play])

  const again = () => {
    player?.load(filmAddress(videoUrl))
    play()
  }
  return (
    <div className={css.page}>
      <button
        type="button"
        className={css.film}
        aria-label={playing ? '暂停' : '播放'}
        disabled={failed}
        onClick={playing ? pause : play}
      >
        <VideoBox
          player={player}
          fit="contain"
          covered={failed || !drawn}
          cover={<VideoCover url={coverUrl} fit="contain" />}
        />
        {player && !playing && !failed && (
          <span className={css.play}>
            <Icon name="play" size={40} />
          </span>
        )}
        {playing && !drawn && (
          <span className={css.loading}>
            <LoadingSpinner size={36} />
          </span>
        )}
      </button>
      {failed && (
        <div className={css.failed} role="alert">
          <Icon name="error" size={64} />
          视频加载失败
          {player && (
            <button type="button" className={css.again} onClick={again}>
              重新加载
            </button>
          )}
        </div>
      )}
      <div className={css.top}>
        <NavBar clear light name="视频" />
      </div>
      {player && !failed && (
        <div className={css.bottom}>
          <Icon name={playing ? 'pause' : 'play'} size={18} color="var(--white)" />
          <VideoProgress player={player} playing={playing} duration={state.duration} />
        </div>
      )}
    </div>
  )
}
