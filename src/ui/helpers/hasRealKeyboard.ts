/**
 * Whether there is a computer's keyboard, which takes no room on the screen and does not open when a text field gets
 * the focus.
 */
export const hasRealKeyboard = (): boolean => matchMedia('(hover: hover) and (pointer: fine)').matches
