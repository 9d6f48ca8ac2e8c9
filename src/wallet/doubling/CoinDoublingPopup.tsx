import { useState } from 'react'
import type { GoldExpendPopBean } from '~/im/events/noticeEvents'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { CloseBelow } from '~/ui/dialogs/CloseBelow'
import type { CloseDialog } from '~/ui/dialogs/openDialog'
import { showRichConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import css from './CoinDoublingPopup.module.css'
import { startDoubling } from './startDoubling'

interface Props {
  offer: GoldExpendPopBean
  /** Closes the offer. With true, the offer's own page opens next. */
  close: CloseDialog<boolean>
}

/**
 * Offers to double bought coins. The offer comes only once: it waits below its details, and a user who closes it is asked
 * to confirm that.
 */
export function CoinDoublingPopup({ offer, close }: Props) {
  const { title, totalBean, consumeBean, picValue, touchType, touchValue } = offer
  const [isReady, setReady] = useState(picValue === '')
  const [accept, isStarting] = useGuarded(async () => {
    await startDoubling()
    close(true)
  })
  const [giveUp] = useGuarded(async () => {
    if ((await confirmGivingUp(totalBean)) === false) close()
  })

  return (
    <div className={css.frame}>
      <section className={css.card}>
        <div className={css.picture}>
          {picValue && (
            <NetworkImageView
              url={picValue}
              width={300}
              height={240}
              eager
              onLoad={() => setReady(true)}
              onError={() => setReady(true)}
            />
          )}
          {isReady && (
            <p className={css.words}>
              {title}
              <b>{totalBean}</b>
            </p>
          )}
        </div>
        <button
          type="button"
          className={css.accept}
          disabled={isStarting}
          aria-busy={isStarting}
          onClick={() => void accept()}
        >
          {consumeBean}金币翻倍
        </button>
        {touchType && (
          <button
            type="button"
            className={css.details}
            onClick={() => handleTouchAction(touchType, touchValue)}
          >
            查看详情
            <Asset name="assets/images/common/icon_forward_grey_02.png" width={14} height={14} />
          </button>
        )}
      </section>
      <CloseBelow onClose={() => void giveUp()} />
    </div>
  )
}

const confirmGivingUp = (totalBean: number) =>
  showRichConfirmDialog(
    '确认放弃金币翻倍机会？',
    <>
      金币翻倍福利每用户<em className={css.mark}>仅1次机会</em>，翻倍可获得
      <em className={css.mark}>{totalBean}金币</em>，确定放弃？
    </>,
    '继续翻倍',
    { cancelText: '放弃机会' },
  )
