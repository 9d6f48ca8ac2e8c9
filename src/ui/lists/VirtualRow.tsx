import type { Ref } from 'react'
import type { CustomItemComponentProps } from 'virtua'

/**
 * The box of a row in a `Virtualizer`. Its own is unseen until it has been measured, which comes before the browser
 * paints: to turn it visible costs the style of everything in it once more.
 */
export const VirtualRow = ({ style, children, ref }: CustomItemComponentProps) => (
  <div ref={ref as Ref<HTMLDivElement>} style={{ ...style, visibility: undefined }}>
    {children}
  </div>
)
