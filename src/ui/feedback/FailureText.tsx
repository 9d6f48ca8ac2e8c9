import { useEffect } from 'react'
import { errorToMessage } from './errors'
import { toastQueue } from './toast'

interface Props {
  error: unknown
  /** Stands in the place of a reason that the service hasn't given. */
  otherwise?: string
}

/** Why there is nothing to show, in its place. The service's own toast with the same words goes. */
export function FailureText({ error, otherwise }: Props) {
  const words = errorToMessage(error, otherwise)
  useEffect(() => toastQueue.withdraw(words), [words])
  return words
}
