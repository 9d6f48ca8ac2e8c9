import { useState } from 'react'
import type { NetCallPrice, NetCallPriceInfo } from '~/call/models/NetCallPriceInfo'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { moments } from '~/core/moments'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { PriceSheet, Prices } from './PriceSheet'

interface Offer {
  readonly headImage: string
  readonly prices: NetCallPriceInfo
  /** Loads the prices anew. */
  readonly load: (signal: AbortSignal) => Promise<NetCallPriceInfo>
}

/** Shows the prices of a call; gives the way to call that the user chose, or undefined. */
export function showPriceSheet(
  { headImage, prices, load }: Offer,
  signal?: AbortSignal,
): Promise<NetCallPrice | undefined> {
  return openSheet<NetCallPrice>(
    (close, closed) => (
      <PriceSheet headImage={headImage}>
        <PresentPrices {...{ prices, load, close, closed }} />
      </PriceSheet>
    ),
    { label: '通话价格', signal },
  )
}

interface Props extends Pick<Offer, 'prices' | 'load'> {
  close: CloseDialog<NetCallPrice>
  closed: AbortSignal
}

function PresentPrices({ prices, load, close, closed }: Props) {
  const [present] = useState(() => new AsyncNotifier(load, closed, prices))
  useMoments([moments.userBack], () => present.load())
  const { data } = useWatch(present)
  return (
    <Prices
      options={data?.priceList ?? []}
      warning="严禁传播色情、低俗、暴力等违法违规内容"
      onChoose={close}
      closed={closed}
    />
  )
}
