import { useEffect, useState } from 'react'
import { afterPaint } from '~/core/afterPaint'

/** Whether the view has been seen. Work that takes long can wait for this, so that the page is there sooner. */
export function usePainted(): boolean {
  const [isPainted, setPainted] = useState(false)
  useEffect(() => afterPaint(() => setPainted(true)), [])
  return isPainted
}
