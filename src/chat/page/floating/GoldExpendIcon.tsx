import { useEffect, useState } from 'react'
import { parseDecimal } from '~/core/json'
import { serviceNow } from '~/core/serviceClock'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useShown } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { GoldExpendIconVo } from '../../models/MessageDetailModel'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'
import css from './GoldExpendIcon.module.css'

const MINUTE_MS = 60_000

/** An offer of more coins for the same money. Once closed, it stays away until the chat is opened again. */
export function GoldExpendIcon({ chat, onClose }: { chat: ChatDetailNotifier; onClose: () => void }) {
  const offer = useWatch(chat, ({ detail }) => detail?.goldExpendIconVo ?? null)
  const [isClosed, setClosed] = useState(false)
  if (!offer || offer.picUrl === '' || isClosed) return null
  const close = () => {
    setClosed(true)
    onClose()
  }
  // The picture tells whether the offer is the same: its time runs on when the chat is loaded again.
  return <Offer key={offer.picUrl} offer={offer} onClose={close} />
}

function Offer({ offer, onClose }: { offer: GoldExpendIconVo; onClose: () => void }) {
  const { picUrl, bottomContent, type: hasLabel, touchType, touchValue } = offer
  const [seconds] = useState(() => (hasLabel ? null : parseDecimal(bottomContent.trim())))
  const left = useCountdown(seconds)
  if (left !== null && left < 1) return null
  const label = hasLabel ? bottomContent : `剩余${formatCountdown(left ?? 0)}`
  const open = () => touchType && touchValue && handleTouchAction(touchType, touchValue, '金币膨胀')
  return (
    <div className={css.offer}>
      <button type="button" className={css.picture} aria-label={`金币膨胀 ${label}`} onClick={open}>
        <NetworkImageView url={picUrl} width="100%" height="100%" placeholder={null} errorView={null} />
        {label && <span className={css.label}>{label}</span>}
      </button>
      <button type="button" className={css.close} aria-label="关闭金币膨胀" onClick={onClose}>
        <Icon name="close" size={10} />
      </button>
    </div>
  )
}

/** The rest of so many seconds, counted anew each minute, at the end, and when the user comes back to the page. */
function useCountdown(seconds: number | null): number | null {
  const [start] = useState(serviceNow)
  const [now, setNow] = useState(start)
  const isShown = useShown()
  const left = seconds === null ? null : seconds - Math.round((now - start) / 1000)
  useEffect(() => {
    if (isShown) setNow(serviceNow())
  }, [isShown])
  useEffect(() => {
    if (!isShown || left === null || left < 1) return
    const timer = setTimeout(() => setNow(serviceNow()), Math.min(MINUTE_MS, left * 1000))
    return () => clearTimeout(timer)
  }, [left, isShown])
  return left
}

/** Writes the time that is left, such as "2小时05分". */
export function formatCountdown(seconds: number): string {
  const minutes = Math.max(0, Math.floor(seconds / 60))
  return `${Math.floor(minutes / 60)}小时${String(minutes % 60).padStart(2, '0')}分`
}
