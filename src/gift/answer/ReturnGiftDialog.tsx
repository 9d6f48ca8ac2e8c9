import { useEffect, useState } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { openDialog } from '~/ui/dialogs/openDialog'
import { FailureText } from '~/ui/feedback/FailureText'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { useWatch } from '~/ui/useWatch'
import { giftApi } from '../giftApi'
import { LoadFailed } from '../LoadFailed'
import { AnswerCard } from './AnswerCard'
import css from './AnswerCard.module.css'
import { GiftInReturn } from './GiftInReturn'

/** Offers to return a gift that the user has got. */
export const openReturnGiftDialog = (peerId: string, giftId: number): Promise<void> =>
  openDialog((close, closed) => <ReturnGiftDialog {...{ peerId, giftId, close, closed }} />, {
    label: '回赠礼物',
  })

interface Props {
  peerId: string
  giftId: number
  close: () => void
  closed: AbortSignal
}

function ReturnGiftDialog({ peerId, giftId, close, closed }: Props) {
  const [gift] = useState(() => new AsyncNotifier((signal) => giftApi.gift({ giftId }, { signal }), closed))
  const state = useWatch(gift)
  useEffect(() => void gift.refresh(), [gift])
  return (
    <AnswerCard close={close}>
      {state.phase === 'data' ? (
        <GiftInReturn title="回赠礼物" gift={state.data} {...{ peerId, close, closed }} />
      ) : (
        <div className={css.wait}>
          {state.phase === 'error' ? (
            <LoadFailed message={<FailureText error={state.error} />} retry={() => gift.refresh()} />
          ) : (
            <LoadingIndicatorView />
          )}
        </div>
      )}
    </AnswerCard>
  )
}
