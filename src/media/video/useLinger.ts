import { useEffect, useState } from 'react'

/** True as long as the value is, and for so many ms after it. */
export function useLinger(value: boolean, ms: number): boolean {
  const [lingers, setLingers] = useState(value)
  useEffect(() => {
    if (value) return setLingers(true)
    const timer = setTimeout(() => setLingers(false), ms)
    return () => clearTimeout(timer)
  }, [value, ms])
  return value || lingers
}
