import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'
import css from './RedPacketRainEntry.module.css'

const packet = <Asset name="assets/images/message/msg_redpacket_icon.png" width={44} height={44} />

/** A button that leads to red packets for the two. */
export function RedPacketRainEntry({ chat }: { chat: ChatDetailNotifier }) {
  const rain = useWatch(chat, ({ detail }) => detail?.redPacketRain ?? null)
  if (!rain || (rain.icon === '' && rain.bubbleText === '')) return null
  const { icon, bubbleText, touchType, touchValue } = rain
  const open = () => touchType && touchValue && handleTouchAction(touchType, touchValue, '红包雨')
  return (
    <button type="button" className={css.entry} aria-label={bubbleText || '红包雨'} onClick={open}>
      {icon === '' ? (
        packet
      ) : (
        <NetworkImageView url={icon} width={44} height={44} placeholder={null} errorView={packet} />
      )}
      {bubbleText && <span>{bubbleText}</span>}
    </button>
  )
}
