import { openDialog } from '~/ui/dialogs/openDialog'
import { AnswerCard } from './AnswerCard'
import css from './AnswerCard.module.css'
import { GiftInReturn } from './GiftInReturn'
import type { Rebate } from './rebates'

/** Tells the user of coins that came with a gift, and offers to return the gift. */
export const openRebateGiftDialog = (
  { giverId, awardBeans, gift }: Rebate,
  signal: AbortSignal,
): Promise<void> =>
  openDialog(
    (close, closed) => (
      <AnswerCard close={close}>
        <GiftInReturn title="恭喜获得金币" peerId={giverId} {...{ gift, close, closed }}>
          <p>
            收到礼物额外获得<b className={css.award}>{awardBeans}金币</b>。回赠礼物，回应ta的心意吧～
          </p>
        </GiftInReturn>
      </AnswerCard>
    ),
    { label: '恭喜获得金币', signal },
  )
