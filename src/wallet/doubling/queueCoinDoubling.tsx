import type { GoldExpendPopBean } from '~/im/events/noticeEvents'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { popupQueue } from '~/navigation/PopupQueue'
import { openDialog } from '~/ui/dialogs/openDialog'
import { CoinDoublingPopup } from './CoinDoublingPopup'

/** Puts the offer to double coins into the queue of popups. */
export function queueCoinDoubling(offer: GoldExpendPopBean): void {
  popupQueue().enqueue({
    order: 5,
    async show(signal) {
      const goesOn = await openDialog<boolean>((close) => <CoinDoublingPopup offer={offer} close={close} />, {
        label: '金币翻倍',
        dismissible: false,
        signal,
        outlivesPage: true,
      })
      if (goesOn && offer.touchType) handleTouchAction(offer.touchType, offer.touchValue)
    },
  })
}
