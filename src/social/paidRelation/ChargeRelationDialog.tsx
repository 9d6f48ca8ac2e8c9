import { useEffect, useState } from 'react'
import { ConfirmDialog } from '~/ui/dialogs/ConfirmDialog'
import { type CloseDialog, openDialog } from '~/ui/dialogs/openDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { StatusView } from '~/ui/feedback/StatusView'
import css from './ChargeRelationDialog.module.css'
import { loadPaidRelation, paidRelationTitle, RelationShipChargeInfo } from './paidRelation'

/** Shows what messages and calls with a person cost. A link of the service opens this dialog. */
export async function openChargeRelationDialog(friendId: string): Promise<void> {
  await openDialog<boolean>(
    (close, closed) => <ChargeRelationDialog friendId={friendId} close={close} closed={closed} />,
    { label: '付费关系' },
  )
}

interface Props {
  friendId: string
  close: CloseDialog<boolean>
  closed: AbortSignal
}

function ChargeRelationDialog({ friendId, close, closed }: Props) {
  const [info, setInfo] = useState<RelationShipChargeInfo | null>(null)
  useEffect(() => {
    void loadPaidRelation({ friendId }, { signal: closed })
      .catch((error) => RelationShipChargeInfo.make({ content: errorToMessage(error) }))
      .then((answer) => closed.aborted || setInfo(answer))
  }, [friendId, closed])
  return (
    <ConfirmDialog title={info ? paidRelationTitle(info) : '付费关系'} showCancel={false} close={close}>
      {info ? (
        <p className={css.content}>{info.content}</p>
      ) : (
        <StatusView kind="loading" message="加载中.." />
      )}
    </ConfirmDialog>
  )
}
