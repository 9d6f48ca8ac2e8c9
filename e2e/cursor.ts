import type { Locator } from 'playwright-core'

/** Puts the cursor behind so many letters of a field. */
export const putCursor = (field: Locator, place: number): Promise<void> =>
  field.evaluate((input: HTMLInputElement, at) => input.setSelectionRange(at, at), place)

/** The text of a field, with "|" where its cursor stands. */
export const textWithCursor = (field: Locator): Promise<string> =>
  field.evaluate(({ value, selectionStart, selectionEnd }: HTMLInputElement) =>
    [value.slice(0, selectionStart ?? 0), value.slice(selectionEnd ?? 0)].join('|'),
  )
