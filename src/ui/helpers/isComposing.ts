/**
 * Whether a key goes to an input method that is putting characters together: Enter then accepts its proposal, Escape
 * drops it. In Safari only the key code tells this.
 */
export const isComposing = (event: KeyboardEvent): boolean => event.isComposing || event.keyCode === 229
