import type { ReactNode } from 'react'
import { useMeantTaps } from '../useMeantTaps'

interface Props {
  className: string | undefined
  /** Called for a tap beside the dialog. */
  onTap: () => void
  children: ReactNode
}

/** What lies around a dialog, over the page. A tap that was meant for the page doesn't count. */
export function Barrier({ className, onTap, children }: Props) {
  const isMeant = useMeantTaps()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the barrier is for pointers; keys have Escape
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div
      className={className}
      onClick={({ target, currentTarget }) => target === currentTarget && isMeant && onTap()}
    >
      {children}
    </div>
  )
}
