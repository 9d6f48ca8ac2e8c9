import { type ReactElement, useState } from 'react'
import { ErrorBoundary } from './ErrorBoundary'

const passOn = (error: unknown) => {
  throw error
}

/**
 * Draws views that come and go, and lets each go without harm to the others. React gives an error in the clean-up of a
 * removed view to the boundary above it, which then builds all its views anew. So each view has a boundary of its own,
 * which is emptied first and removed with the next change.
 */
export function EachAlone({ children }: { children: readonly ReactElement[] }) {
  const keys = children.map(({ key }) => key)
  const [last, setLast] = useState({ keys, gone: [] as typeof keys })
  if (keys.join() !== last.keys.join()) {
    setLast({ keys, gone: last.keys.filter((key) => !keys.includes(key)) })
  }
  return [
    ...children.map((view) => (
      <ErrorBoundary key={view.key} onError={passOn}>
        {view}
      </ErrorBoundary>
    )),
    ...last.gone.map((key) => <ErrorBoundary key={key}>{null}</ErrorBoundary>),
  ]
}
