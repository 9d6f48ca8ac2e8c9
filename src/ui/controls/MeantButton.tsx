import type { ComponentProps } from 'react'
import { useMeantTaps } from '../useMeantTaps'

/** A button of a view that comes by itself: it takes no tap that was meant for what lay there before. */
export function MeantButton({ onClick, ...props }: ComponentProps<'button'>) {
  const isMeant = useMeantTaps()
  return <button type="button" aria-disabled={!isMeant} onClick={isMeant ? onClick : undefined} {...props} />
}
