import { type ReactNode, useState } from 'react'
import { currentEdition } from '~/core/editions'
import { Button } from '../controls/Button'
import { Asset } from '../pictures/Asset'
import { useGuarded } from '../useGuarded'
import css from './ConfirmDialog.module.css'
import type { CloseDialog } from './openDialog'

export interface ConfirmContent {
  title?: string
  showTitle?: boolean
  /** A picture at the top in place of the decoration; see `dialogPicture`. */
  picture?: ReactNode
  /** A small line below the content. */
  hint?: string
  confirmText?: string
  cancelText?: string
  showConfirm?: boolean
  showCancel?: boolean
  onConfirm?: () => unknown
  onCancel?: () => unknown
  /** Whether the dialog closes before its callback runs. Otherwise it stays, busy, until the callback has ended. */
  closeOnConfirm?: boolean
  closeOnCancel?: boolean
  /** Whether one button stands below the other, the first on top. */
  verticalButtons?: boolean
  /** Whether "cancel" below the first button is a button too, not a grey text. */
  cancelAsButton?: boolean
}

interface Props extends ConfirmContent {
  children: ReactNode
  close: CloseDialog<boolean>
}

export function ConfirmDialog({
  title = '提示',
  showTitle = true,
  picture,
  hint,
  children,
  ...props
}: Props) {
  const { confirmText = '确定', cancelText = '取消', showConfirm = true, showCancel = true } = props
  const { closeOnConfirm = true, closeOnCancel = true, verticalButtons = true, cancelAsButton } = props
  const [staysFor, setStaysFor] = useState<'confirm' | 'cancel' | null>(null)
  const [press, running] = useGuarded(async (confirmed: boolean) => {
    if (confirmed ? closeOnConfirm : closeOnCancel) props.close(confirmed)
    else setStaysFor(confirmed ? 'confirm' : 'cancel')
    await (confirmed ? props.onConfirm : props.onCancel)?.()
  })
  // A closed dialog keeps its look while it fades away.
  const busy = running && staysFor !== null

  const confirm = showConfirm && confirmText !== '' && (
    <Button
      wide
      busy={busy && staysFor === 'confirm'}
      disabled={busy}
      style={{ fontSize: verticalButtons ? 'var(--text-17)' : 'var(--text-16)', fontWeight: 600 }}
      onClick={() => void press(true)}
    >
      {confirmText}
    </Button>
  )
  const cancel = showCancel && cancelText !== '' && (
    <Button
      wide={!verticalButtons || cancelAsButton}
      kind={!verticalButtons || cancelAsButton ? 'outlined' : 'text'}
      height={!verticalButtons ? 50 : cancelAsButton ? 46 : 20}
      disabled={busy}
      style={{ fontSize: verticalButtons ? 'var(--text-14)' : 'var(--text-16)' }}
      onClick={() => void press(false)}
    >
      {cancelText}
    </Button>
  )
  return (
    <div className={css.card}>
      {!picture && <Asset name={currentEdition().brand.assets.dialogHeader} className={css.header} />}
      <div className={`${css.column} ${picture ? css.withPicture : ''}`}>
        {picture}
        {showTitle && title !== '' && <h2 className={css.title}>{title}</h2>}
        <div className={css.content}>{children}</div>
        {hint?.trim() && <p className={css.hint}>{hint}</p>}
        {(confirm || cancel) &&
          (verticalButtons ? (
            <div className={css.stacked}>
              {confirm}
              {cancel}
            </div>
          ) : (
            <div className={css.beside}>
              {cancel}
              {confirm}
            </div>
          ))}
      </div>
    </div>
  )
}
