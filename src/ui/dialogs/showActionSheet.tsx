import { sleep } from '~/core/signals'
import { openSheet } from './openDialog'
import css from './showActionSheet.module.css'

export interface ActionSheetItem {
  text: string
  /** A grey second line. */
  note?: string
  action?: () => unknown
  /** Whether the words have the colour of a warning. */
  highlighted?: boolean
}

/** Offers choices in a sheet; resolves when the sheet is closed and the chosen action has run. */
export async function showActionSheet(
  items: readonly ActionSheetItem[],
  { showCancel = false, signal }: { showCancel?: boolean; signal?: AbortSignal } = {},
): Promise<void> {
  const chosen = await openSheet<ActionSheetItem>(
    (close) => (
      <div className={css.panel}>
        {items.map((item) => (
          <button type="button" key={item.text} className={css.row} onClick={() => close(item)}>
            <span className={item.highlighted ? css.highlighted : undefined}>{item.text}</span>
            {item.note && <small className={css.note}>{item.note}</small>}
          </button>
        ))}
        {showCancel && (
          <button type="button" className={`${css.row} ${css.cancel}`} onClick={() => close()}>
            取消
          </button>
        )}
      </div>
    ),
    { label: '请选择', signal },
  )
  // The sheet has to be closed before the action, which may open a dialog.
  await sleep(0)
  await chosen?.action?.()
}
