import { useEffect, useState } from 'react'
import { afterPaint } from '~/core/afterPaint'

/** False until a view has been seen for the first time. What takes long can follow then: the page is there sooner. */
export function usePainted(): boolean {
  const [isPainted, setPainted] = useState(false)
  useEffect(() => afterPaint(() => setPainted(true)), [])
  return isPainted
}
