import type { ReactNode } from 'react'
import { guarded } from '~/core/guarded'
import type { LayerOptions } from '../layers'
import { openForResult } from '../openForResult'
import { Barrier } from './Barrier'
import css from './openDialog.module.css'
import { SheetBody } from './SheetBody'

export interface DialogOptions extends Pick<LayerOptions, 'outlivesPage'> {
  /** The dialog's name for screen readers. */
  label: string
  /** Whether a tap outside and the back key close the dialog, or only that key. */
  dismissible?: boolean | 'back key'
  /**
   * Called before the user dismisses the dialog by a tap outside or by pulling it down; false keeps it open. The back
   * key closes it without this question.
   */
  beforeDismiss?: () => Promise<boolean>
  /** How dark the page behind the dialog is; with "clear" it is only out of reach. */
  barrier?: 'dark' | 'dim' | 'light' | 'clear'
  /** Shows the dialog at once, without an animation. */
  still?: boolean
  /**
   * Closes the dialog without a result when it aborts. Pass the page's signal, or another to close the dialog from
   * outside.
   */
  signal?: AbortSignal
}

export type CloseDialog<R> = (result?: R) => void
/** Draws the dialog's view. `closed` aborts when the dialog closes, whoever closes it. */
export type RenderDialog<R> = (close: CloseDialog<R>, closed: AbortSignal) => ReactNode

/**
 * Shows a view in the middle of the screen until it closes itself with a result.
 *
 *     const name = await openDialog<string>((close) => <NameDialog onDone={close} />, { label: '昵称' })
 *
 * Without a result the user has dismissed it.
 */
export function openDialog<R = void>(
  render: RenderDialog<R>,
  options: DialogOptions,
): Promise<R | undefined> {
  return open(render, options, 'dialog')
}

/** Shows a view that rises from the bottom edge until it closes itself with a result. */
export function openSheet<R = void>(render: RenderDialog<R>, options: DialogOptions): Promise<R | undefined> {
  return open(render, options, 'sheet')
}

function open<R>(
  render: RenderDialog<R>,
  {
    dismissible = true,
    barrier = 'dim',
    still = false,
    label,
    signal,
    beforeDismiss,
    outlivesPage,
  }: DialogOptions,
  form: 'dialog' | 'sheet',
): Promise<R | undefined> {
  return openForResult<R>((close, closed) => {
    const goBack = () => dismissible && close()
    const ask = guarded(async () => {
      if (await beforeDismiss?.()) close()
    })
    const dismiss = () => {
      if (dismissible === true) void (beforeDismiss ? ask() : close())
    }
    const view = () => (
      <Barrier
        className={[
          css.barrier,
          barrier !== 'clear' && css[barrier],
          form === 'sheet' && css.sheetBarrier,
          still && css.still,
        ]
          .filter(Boolean)
          .join(' ')}
        onTap={dismiss}
      >
        {form === 'sheet' ? (
          <SheetBody label={label} onDismiss={dismissible === true ? dismiss : undefined}>
            {render(close, closed)}
          </SheetBody>
        ) : (
          <div className={css.dialog} role="dialog" aria-modal="true" aria-label={label}>
            {render(close, closed)}
          </div>
        )}
      </Barrier>
    )
    return { render: view, onBack: goBack, outlivesPage }
  }, signal)
}
