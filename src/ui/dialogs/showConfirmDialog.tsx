import type { ReactNode } from 'react'
import { type ConfirmContent, ConfirmDialog } from './ConfirmDialog'
import { type DialogOptions, openDialog } from './openDialog'

export type ConfirmOptions = ConfirmContent & Partial<DialogOptions>

/**
 * Asks the user a question. Gives true for the confirm button, false for the cancel button, undefined when the dialog
 * is dismissed. The content is a text or any view.
 */
export function showConfirmDialog(
  content: ReactNode,
  options: ConfirmOptions = {},
): Promise<boolean | undefined> {
  return openDialog<boolean>(
    (close) => (
      <ConfirmDialog {...options} close={close}>
        {content}
      </ConfirmDialog>
    ),
    { label: options.title ?? '提示', ...options },
  )
}

/** Asks for consent to agreements and the like: the content holds links, and the title is always shown. */
export function showRichConfirmDialog(
  title: string,
  content: ReactNode,
  confirmText: string,
  options: Pick<ConfirmOptions, 'cancelText' | 'showCancel' | 'verticalButtons' | 'onCancel' | 'signal'> = {},
): Promise<boolean | undefined> {
  return showConfirmDialog(content, { ...options, title, confirmText })
}
