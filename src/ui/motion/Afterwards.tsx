import { type ReactNode, useDeferredValue } from 'react'

/** Draws its content right after all that stands around it: what the user looks at first is there sooner. */
export const Afterwards = ({ children }: { children: ReactNode }): ReactNode =>
  useDeferredValue(true, false) && children
