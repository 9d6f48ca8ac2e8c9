import type { ReactNode } from 'react'
import type { AsyncNotifier, AsyncState } from '~/core/AsyncNotifier'
import { NavBar } from '~/ui/controls/NavBar'
import { FailureText } from '~/ui/feedback/FailureText'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import css from './MarriagePageFrame.module.css'

/** The frame of all pages of the fate calculation, with the night sky behind them. */
export const MarriagePageFrame = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div className={css.page}>
    <Asset name="assets/images/marriage/bg_fate_calculate.webp" className={css.sky} />
    <NavBar clear light title={title} name={title ?? '姻缘测算'} />
    <main className={css.body}>{children}</main>
  </div>
)

interface LoadedProps<T> {
  state: AsyncState<T>
  holder: AsyncNotifier<T>
  children: (data: T) => ReactNode
}

/** The part of a page that needs loaded data. Shows a spinner meanwhile, and a button to try again after a failure. */
export function FateLoaded<T>({ state, holder, children }: LoadedProps<T>) {
  if (state.phase === 'data') return children(state.data)
  return (
    <div className={css.middle}>
      {state.phase === 'error' ? (
        <button type="button" className={css.retry} onClick={() => void holder.refresh()}>
          <FailureText error={state.error} otherwise="加载失败，点击重试" />
        </button>
      ) : (
        <LoadingSpinner size={30} color="var(--white)" />
      )}
    </div>
  )
}

interface StartButtonProps {
  children: string
  busy?: boolean
  onTap: () => void
}

/** The shining button that starts each step. */
export const FateStartButton = ({ children, busy = false, onTap }: StartButtonProps) => (
  <button type="button" className={css.start} aria-busy={busy} disabled={busy} onClick={onTap}>
    <Asset name="assets/images/marriage/icon_fate_start.webp" width={250} height={50} />
    <span>{busy ? <LoadingSpinner kind="button" color="var(--white)" /> : children}</span>
  </button>
)
