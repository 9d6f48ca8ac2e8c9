/** A file picker that the user has left, while the browser has said neither what was chosen nor that nothing was. */
export interface LeftPicker {
  /** By performance.now(). */
  readonly openedAt: number
}

/** Some browsers never say that nothing was chosen, and a phone may hand over a file late. */
export const leftPickers = new Set<LeftPicker>()
