import type { ReactNode } from 'react'
import { MeantButton } from '~/ui/controls/MeantButton'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { GiftPicture } from '../GiftPicture'
import type { LiveGiftDto } from '../models/GiftInfoBeans'
import { giftPanelNotifierFor } from '../panel/GiftPanelNotifier'
import { handleRefusal, refusalOf } from '../panel/GiftRefusal'
import css from './AnswerCard.module.css'

interface Props {
  peerId: string
  gift: LiveGiftDto
  title: string
  children?: ReactNode
  close: () => void
  closed: AbortSignal
}

/** Sends one piece of a gift back with one tap, for the user's own coins. */
export function GiftInReturn({ peerId, gift, title, children, close, closed }: Props) {
  const panel = giftPanelNotifierFor(peerId)
  // True also while a gift is still on its way that was sent before this dialog has opened.
  const isSending = useWatch(panel, (state) => state.isSending)
  const [send] = useGuarded(
    async () => {
      const result = await panel.sendGift(gift, 1, { sourceType: 'RebateGift' })
      if (!result || closed.aborted) return
      if (result.alertMsg) showToast(result.alertMsg)
      close()
    },
    (error) => {
      const refusal = refusalOf(error)
      if (closed.aborted && !refusal.mayBePaid) return
      if (refusal.missingCoins !== null) close()
      void handleRefusal(refusal, '回赠失败: ')
    },
  )
  return (
    <>
      <h2 className={css.title}>{title}</h2>
      {children}
      <GiftPicture url={gift.pic} width={100} height={100} radius={16} className={css.picture} />
      <b>{gift.giftName}x1</b>
      <span className={css.price}>
        <Asset
          name="assets/images/recharge/icon_coin_01.png"
          width={18}
          height={18}
          fallback={<Icon name="coin" size={18} color="var(--color-gold)" />}
        />
        {gift.beans}金币
      </span>
      <MeantButton className={css.send} disabled={isSending} onClick={() => void send()}>
        {isSending ? '发送中...' : '给Ta回礼'}
      </MeantButton>
    </>
  )
}
