/** Closes the phone's keyboard. */
export function dismissKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Replaces the text of a field that React does not control, with the cursor at its end. No event follows. */
export function replaceInputText(field: HTMLInputElement | HTMLTextAreaElement, text: string): void {
  field.value = text
  field.setSelectionRange(text.length, text.length)
}
