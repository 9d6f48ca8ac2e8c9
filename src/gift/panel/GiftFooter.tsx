import { useEffect, useRef } from 'react'
import { openLayer } from '~/ui/layers'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { openRecharge } from '~/wallet/public'
import { GoodsOptionCount, type LiveGiftDto } from '../models/GiftInfoBeans'
import css from './GiftFooter.module.css'
import type { GiftPanelNotifier } from './GiftPanelNotifier'

interface Props {
  panel: GiftPanelNotifier
  /** The chosen gift. */
  gift: LiveGiftDto | null
  count: number
  setCount: (count: number) => void
  /** Whether the list of counts is open. */
  isChoosing: boolean
  setChoosing: (isChoosing: boolean) => void
  onSend: () => void
}

/** The user's coins, how many pieces are sent, and the button that sends them. */
export function GiftFooter({ panel, gift, count, setCount, isChoosing, setChoosing, onSend }: Props) {
  const { beans, isSending } = useWatch(panel)
  const countButton = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    if (!isChoosing) return
    // An empty layer takes the back key, which closes the choice alone, not the panel.
    const choice = openLayer(() => null, { onBack: () => setChoosing(false) })
    return () => {
      choice.remove()
      // A number that was chosen with keys had the focus, and is gone.
      if (document.activeElement === document.body) countButton.current?.focus()
    }
  }, [isChoosing, setChoosing])
  const recharge = async () => {
    await openRecharge()
    void panel.loadGifts()
  }
  return (
    <footer className={css.footer}>
      <button type="button" className={css.balance} onClick={recharge}>
        <Asset
          name="assets/images/common/icon_coin.png"
          width={20}
          height={20}
          label="金币"
          fallback={<Icon name="coin" size={20} color="var(--color-gold)" />}
        />
        <b>{beans ?? '--'}</b>
        <span>
          去充值
          <Icon name="forward" size={12} />
        </span>
      </button>
      {gift && (
        <button
          ref={countButton}
          type="button"
          className={css.count}
          aria-label={`数量 ${count}`}
          aria-expanded={isChoosing}
          onClick={(event) => {
            event.stopPropagation()
            setChoosing(!isChoosing)
          }}
        >
          {count}
          <Icon name="up" size={12} />
        </button>
      )}
      {isChoosing && gift && (
        <div className={css.counts}>
          {countsOf(gift.countItemList).map(({ countName, countValue }, index) => (
            <button key={index} type="button" onClick={() => setCount(countValue)}>
              <b>{countValue}</b>
              <span>{countName}</span>
            </button>
          ))}
        </div>
      )}
      <button
        type="button"
        className={css.send}
        data-joined={gift !== null}
        disabled={!gift}
        aria-disabled={isSending}
        onClick={onSend}
      >
        {isSending ? '发送中' : '赠送'}
      </button>
    </footer>
  )
}

const countsOf = (counts: readonly GoodsOptionCount[]) =>
  counts.length > 0 ? counts : [GoodsOptionCount.make({ countValue: 1 })]
