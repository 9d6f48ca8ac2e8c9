import type { NetCallPrice, NetCallPriceInfo } from '~/call/models/NetCallPriceInfo'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { moments } from '~/core/moments'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { useWatch } from '~/ui/useWatch'
import { PriceSheet, Prices } from './PriceSheet'

interface Offer {
  readonly headImage: string
  readonly prices: NetCallPriceInfo
  /** Loads the prices anew. */
  readonly load: (signal: AbortSignal) => Promise<NetCallPriceInfo>
}

/** Shows the prices of a call; gives the way to call that the user chose, or undefined. */
export async function showPriceSheet(
  { headImage, prices, load }: Offer,
  signal?: AbortSignal,
): Promise<NetCallPrice | undefined> {
  const open = new AbortController()
  const present = new AsyncNotifier(load, open.signal, prices)
  // The prices may end while the sheet is covered, too.
  moments.userBack.add(() => present.load(), { signal: open.signal })
  const chosen = await openSheet<NetCallPrice>(
    (close, closed) => (
      <PriceSheet headImage={headImage}>
        <PresentPrices present={present} close={close} closed={closed} />
      </PriceSheet>
    ),
    { label: '通话价格', signal },
  )
  open.abort()
  return chosen
}

interface Props {
  present: AsyncNotifier<NetCallPriceInfo>
  close: CloseDialog<NetCallPrice>
  closed: AbortSignal
}

function PresentPrices({ present, close, closed }: Props) {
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
