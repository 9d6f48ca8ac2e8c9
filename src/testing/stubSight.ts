import { act } from '@testing-library/react'
import { vi } from 'vitest'

type Listener = (entries: { intersectionRatio: number; isIntersecting: boolean }[]) => void

/**
 * Lets the test decide what is in sight. The function that it gives tells all observed elements how much of them can be
 * seen.
 */
export function stubSight(): (share: number) => void {
  const listeners = new Set<Listener>()
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private readonly listener: Listener) {}
      observe = () => void listeners.add(this.listener)
      disconnect = () => void listeners.delete(this.listener)
    },
  )
  const seen = (share: number) => [{ intersectionRatio: share, isIntersecting: share > 0 }]
  return (share) => act(() => listeners.forEach((listener) => void listener(seen(share))))
}
