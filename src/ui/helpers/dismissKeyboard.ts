/** Closes the phone's keyboard. A button keeps the focus, which a dialog or sheet gives back to it. */
export function dismissKeyboard(): void {
  const { activeElement } = document
  if (activeElement instanceof HTMLElement && activeElement.matches('input, textarea')) activeElement.blur()
}
