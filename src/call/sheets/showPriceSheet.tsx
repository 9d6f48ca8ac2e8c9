import type { NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { openSheet } from '~/ui/dialogs/openDialog'
import { PriceSheet, Prices } from './PriceSheet'

/** Shows the prices of a call; gives the way to call that the user chose, or undefined. */
export const showPriceSheet = (
  headImage: string,
  options: readonly NetCallPrice[],
  signal?: AbortSignal,
): Promise<NetCallPrice | undefined> =>
  openSheet<NetCallPrice>(
    (close, closed) => (
      <PriceSheet headImage={headImage}>
        <Prices
          options={options}
          warning="严禁传播色情、低俗、暴力等违法违规内容"
          onChoose={close}
          closed={closed}
        />
      </PriceSheet>
    ),
    { label: '通话价格', signal },
  )
