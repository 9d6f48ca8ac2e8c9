import type { CSSProperties } from 'react'
import { CrossFade } from '~/ui/motion/CrossFade'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import slider from '../video/VideoProgress.module.css'
import { type AudioPlayerState, audioPlayerProvider, effectiveDuration } from './AudioPlayerNotifier'
import css from './StoryControls.module.css'
import { currentSubtitleLine } from './StoryItem'
import { tellPlayFailure } from './storyFailures'
import { formatPlayerTime } from './storyTexts'

const JUMP_MS = 15_000

/** The present subtitle, the progress of the story, and the buttons to play it and to jump. */
export function StoryControls() {
  const playing = useWatch(audioPlayerProvider, (state) => state.playerState === 'playing')
  const [toggle] = useGuarded(() => audioPlayerProvider().togglePlay(), tellPlayFailure)
  const loading = useWatch(audioPlayerProvider, (state) => state.loading)
  const jump = (ms: number) => () => audioPlayerProvider().seekBy(ms)
  return (
    <div className={css.controls}>
      <Subtitle />
      <Progress />
      <div className={css.keys}>
        <Key picture="back15" icon="back" label="后退15秒" size={36} onTap={jump(-JUMP_MS)} />
        <Key
          picture={playing ? 'stop' : 'play'}
          icon={playing ? 'pause' : 'play'}
          label={playing ? '暂停' : '播放'}
          size={64}
          busy={loading}
          onTap={toggle}
        />
        <Key picture="go15" icon="forward" label="前进15秒" size={36} onTap={jump(JUMP_MS)} />
      </div>
    </div>
  )
}

const lineNow = ({ item, position }: AudioPlayerState) => (item ? currentSubtitleLine(item, position) : null)

function Subtitle() {
  const line = useWatch(audioPlayerProvider, lineNow)
  return (
    <div className={css.subtitle}>
      <CrossFade id={String(line?.play)}>{line?.subtitle}</CrossFade>
    </div>
  )
}

function Progress() {
  const position = useWatch(audioPlayerProvider, (state) => state.position)
  const length = useWatch(audioPlayerProvider, effectiveDuration)
  const shown = Math.min(Math.max(position, 0), length)
  return (
    <div className={css.progress}>
      <input
        type="range"
        aria-label="播放进度"
        aria-valuetext={formatPlayerTime(shown)}
        className={slider.slider}
        style={{ '--played': length > 0 ? shown / length : 0 } as CSSProperties}
        disabled={length <= 0}
        min={0}
        max={Math.max(length, 1)}
        step="any"
        value={shown}
        onChange={({ target }) => audioPlayerProvider().seekTo(Math.round(target.valueAsNumber))}
      />
      <span>{formatPlayerTime(position)}</span>
      <span>{formatPlayerTime(length)}</span>
    </div>
  )
}

interface KeyProps {
  picture: string
  icon: IconName
  label: string
  size: number
  /** Whether the button's action is under way. */
  busy?: boolean
  onTap: () => void
}

function Key({ picture, icon, label, size, busy = false, onTap }: KeyProps) {
  return (
    <button type="button" className={css.key} aria-label={label} aria-busy={busy} onClick={onTap}>
      <Asset
        name={`assets/images/theater/ic_listen_${picture}.webp`}
        width={size}
        height={size}
        fallback={<Icon name={icon} size={size} />}
      />
      {busy && (
        <span className={css.loading}>
          <LoadingSpinner size={size + 14} color="var(--white)" />
        </span>
      )}
    </button>
  )
}
