import { useState } from 'react'
import { openWebView } from '~/media/public'
import { WheelPicker } from '~/ui/controls/WheelPicker'
import { openSheet } from '~/ui/dialogs/openDialog'
import { PickerSheet } from '~/ui/dialogs/PickerSheet'
import { Icon } from '~/ui/pictures/Icon'
import { ensureCurrentPriceOption, type PriceOption } from './FeeSettings'
import css from './showPricePicker.module.css'

interface Options {
  title: string
  /** The unit that the price is for: a minute, a message. */
  unit: string
  /** The address of a page that tells how to get more prices; "" when there is none. */
  unlockUrl: string
  signal: AbortSignal
}

/** Lets the user choose a price; null when the price stays as it is. */
export async function showPricePicker(
  current: number,
  options: readonly PriceOption[],
  { title, unit, unlockUrl, signal }: Options,
): Promise<number | null> {
  const prices = ensureCurrentPriceOption(options, current)
  const chosen = await openSheet<number>(
    (close) => {
      const unlock = () => {
        close()
        void openWebView(unlockUrl)
      }
      return (
        <PricePickerSheet
          {...{ title, unit, prices, current }}
          onConfirm={close}
          onUnlock={unlockUrl ? unlock : null}
        />
      )
    },
    { label: title, signal },
  )
  return chosen ?? null
}

interface Props {
  title: string
  unit: string
  prices: readonly PriceOption[]
  current: number
  onConfirm: (fee: number | undefined) => void
  onUnlock: (() => void) | null
}

function PricePickerSheet({ title, unit, prices, current, onConfirm, onUnlock }: Props) {
  const [index, setIndex] = useState(
    Math.max(
      0,
      prices.findIndex(({ fee }) => fee === current),
    ),
  )
  const extra = onUnlock && (
    <button type="button" className={css.unlock} onClick={onUnlock}>
      点击解锁更多价格
      <Icon name="forward" size={14} />
    </button>
  )
  return (
    <PickerSheet title={title} extra={extra} onConfirm={() => onConfirm(prices[index]?.fee)}>
      <WheelPicker
        label={title}
        rows={prices.map(({ fee, desc }) => `${fee}金币/${unit}${desc && `（${desc}）`}`)}
        index={index}
        onChange={setIndex}
      />
    </PickerSheet>
  )
}
