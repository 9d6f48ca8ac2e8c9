import type { ReactNode } from 'react'
import { moments } from '~/core/moments'
import { Button } from '~/ui/controls/Button'
import { useMoments } from '~/ui/useMoments'
import css from './LoadFailed.module.css'

/** Stands in place of gifts that could not be loaded. Tries again by itself once the network is back. */
export function LoadFailed({ message, retry }: { message: ReactNode; retry: () => Promise<unknown> }) {
  useMoments([moments.networkBack], retry)
  return (
    <div className={css.failed} role="alert">
      <p>{message}</p>
      <Button height={40} action={retry} className={css.button}>
        重试
      </Button>
    </div>
  )
}
