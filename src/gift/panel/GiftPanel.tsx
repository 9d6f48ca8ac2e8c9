import { useLayoutEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { TabBar } from '~/ui/controls/TabBar'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { GiftTips, LiveGiftDto } from '../models/GiftInfoBeans'
import type { GiftPanelOptions } from '../public'
import { GiftFooter } from './GiftFooter'
import css from './GiftPanel.module.css'
import { type GiftPanelNotifier, giftPanelNotifierFor } from './GiftPanelNotifier'
import { GiftPicker } from './GiftPicker'
import { handleRefusal, refusalOf } from './GiftRefusal'

/** Opens the panel. The chat above it stays clear, since the gifts arrive there. Ends when the panel has closed. */
export async function openGiftPanel(peerId: string, options: GiftPanelOptions): Promise<void> {
  const panel = giftPanelNotifierFor(peerId)
  await openSheet((close, closed) => <GiftPanelView {...{ panel, options, close, closed }} />, {
    label: '送礼物',
    barrier: 'clear',
  })
}

interface Props {
  panel: GiftPanelNotifier
  options: GiftPanelOptions
  close: CloseDialog<void>
  closed: AbortSignal
}

function GiftPanelView({ panel, options, close, closed }: Props) {
  const [giftId, setGiftId] = useState<number | null>(null)
  /** How many pieces are sent at a time. */
  const [count, setCount] = useState(1)
  /** The post that the next gift answers. */
  const [quote, setQuote] = useState(options.quote ?? null)
  const gifts = useWatch(panel, (state) => state.gifts)
  const gift = gifts.find(({ chatGiftId }) => chatGiftId === giftId) ?? null
  const choose = ({ chatGiftId, countItemList: [first] }: LiveGiftDto) => {
    setGiftId(chatGiftId)
    setCount(Math.max(1, first?.countValue ?? 1))
  }
  const [tab, setTab] = useState(0)
  const [isChoosing, setChoosing] = useState(false)

  const [send] = useGuarded(
    async () => {
      // A gift may still be on its way from a panel that was closed meanwhile.
      if (panel.state.isSending) return
      const result = gift && (await panel.sendGift(gift, count, { quote }))
      if (!result) return
      if (quote) options.onQuoteSent?.()
      setQuote(null)
      if (!closed.aborted && result.alertMsg) showToast(result.alertMsg)
    },
    async (error) => {
      const refusal = refusalOf(error)
      if (closed.aborted && !refusal.mayBePaid) return
      await handleRefusal(refusal)
      void panel.loadGifts()
    },
  )
  const active = useActive()
  useLayoutEffect(() => {
    if (active) void panel.loadGifts()
  }, [panel, active])
  const { coinsTaken, coinsBought, networkBack, userBack } = moments
  useMoments([coinsTaken, coinsBought, networkBack, userBack], () => panel.loadGifts())

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a tap beside the choice closes it; keys have Escape
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div className={css.panel} onClick={() => setChoosing(false)}>
      {gift?.tips?.text && <TipsBar tips={gift.tips} close={close} />}
      <div className={css.sheet}>
        <TabBar tabs={['礼物', '背包']} selected={tab} onSelect={setTab} className={css.tabs} />
        <div className={css.content}>
          {tab === 0 ? (
            <GiftPicker panel={panel} chosen={gift} choose={choose} />
          ) : (
            <p className={css.emptyBag}>背包空空如也</p>
          )}
        </div>
        <GiftFooter
          panel={panel}
          gift={gift}
          count={count}
          setCount={(count) => count > 0 && setCount(count)}
          isChoosing={isChoosing}
          setChoosing={setChoosing}
          onSend={send}
        />
      </div>
    </div>
  )
}

function TipsBar({ tips, close }: { tips: GiftTips; close: () => void }) {
  const follow = () => {
    close()
    handleTouchAction(tips.touchType, tips.touchValue)
  }
  return (
    <div className={css.tips}>
      <p>{tips.text}</p>
      {tips.icon && (
        <button type="button" aria-label="查看详情" onClick={follow}>
          <NetworkImageView url={tips.icon} width={45} height={25} fit="contain" />
        </button>
      )}
    </div>
  )
}
