import type { CustomContainerComponentProps } from 'virtua'

/**
 * The container of a `Virtualizer`'s rows, given through `as`. The library's own takes no taps while the list scrolls,
 * nor for a moment afterwards.
 */
export const TappableRows = ({ style, ...props }: CustomContainerComponentProps) => (
  <div {...props} style={{ ...style, pointerEvents: undefined }} />
)
