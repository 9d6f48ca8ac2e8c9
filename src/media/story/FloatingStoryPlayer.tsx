import { FloatingWindow } from '~/ui/motion/FloatingWindow'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { openStoryPlayer } from '../public'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import css from './FloatingStoryPlayer.module.css'
import { tellPlayFailure } from './storyFailures'

/** A small window for the current story while its page isn't shown, with buttons to pause, close and open it. */
export function FloatingStoryPlayer() {
  const item = useWatch(audioPlayerProvider, (state) => state.item)
  const playing = useWatch(audioPlayerProvider, (state) => state.playerState === 'playing')
  const [toggle] = useGuarded(() => audioPlayerProvider().togglePlay(), tellPlayFailure)
  if (!item) return null

  return (
    <FloatingWindow label="正在收听" width={116} height={50} margin={10} className={css.bubble}>
      <button
        type="button"
        className={css.cover}
        aria-label={`打开${item.audioTitle}`}
        onClick={() => openStoryPlayer(item.audioId, true)}
      >
        <NetworkImageView
          key={item.audioCoverUrl}
          url={item.audioCoverUrl}
          width={40}
          height={40}
          radius="50%"
          eager
          className={css.disc}
          style={{ animationPlayState: playing ? 'running' : 'paused' }}
          placeholder={<CoverSign />}
          errorView={<CoverSign />}
        />
      </button>
      <button type="button" className={css.button} aria-label={playing ? '暂停' : '播放'} onClick={toggle}>
        <Asset
          name={`assets/images/theater/ic_listen_float_${playing ? 'stop' : 'play'}.png`}
          width={20}
          height={20}
          fallback={<Icon name={playing ? 'pause' : 'play'} size={20} />}
        />
      </button>
      <button
        type="button"
        className={css.button}
        aria-label="关闭"
        onClick={() => void audioPlayerProvider().stop()}
      >
        <Asset
          name="assets/images/theater/icon_close_white_01.png"
          width={20}
          height={20}
          fallback={<Icon name="close" size={20} />}
        />
      </button>
    </FloatingWindow>
  )
}

const CoverSign = () => (
  <span className={css.sign}>
    <Icon name="speaker" size={18} />
  </span>
)
