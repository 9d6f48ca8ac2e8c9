import { normalizeCdnUrl } from '~/net/cdn'
import { log } from '~/platform/log'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useVoiceSignPlayer } from './useVoiceSignPlayer'
import css from './VoiceSignView.module.css'

interface Props {
  url: string
  seconds: number
}

/** A button that plays and pauses a voice sign. */
export function VoiceSignView({ url, seconds }: Props) {
  const [{ playing, remaining }, player] = useVoiceSignPlayer(seconds)
  const toggle = async () => {
    if (playing) return player.pause()
    try {
      await (player.isPaused ? player.resume() : player.play(normalizeCdnUrl(url)))
    } catch (error) {
      log.error('A voice sign cannot be played', error)
    }
  }
  return (
    <button
      type="button"
      className={css.pill}
      aria-label={playing ? '暂停' : '播放'}
      onClick={() => url && void toggle()}
    >
      <Icon name={playing ? 'speaker' : 'microphone'} size={18} />
      <span className={css.seconds}>{remaining}s</span>
      <Asset
        name={`assets/images/mine/icon_voice_${playing ? 'pause' : 'start'}.png`}
        width={21}
        height={21}
        fallback={<Icon name={playing ? 'pause' : 'play'} size={20} />}
      />
    </button>
  )
}
