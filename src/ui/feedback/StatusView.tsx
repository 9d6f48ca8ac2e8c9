import { useEffect } from 'react'
import { isFetchFailure } from '~/core/isFetchFailure'
import { moments } from '~/core/moments'
import { TransportError } from '~/net/TransportError'
import { lastNetworkToast } from '~/net/toldFailures'
import { Button } from '../controls/Button'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { Asset } from '../pictures/Asset'
import { BasicIcon } from '../pictures/BasicIcon'
import { useMoments } from '../useMoments'
import { useRetryAfterOutage } from '../useRetryAfterOutage'
import { errorToMessage } from './errors'
import css from './StatusView.module.css'
import { toastQueue } from './toast'

type StatusViewKind = 'loading' | 'empty' | 'error'

interface Props {
  kind: StatusViewKind
  /** A text in place of the kind's own. */
  message?: string
  /** The error for which there is nothing to show, when it is known: not every failure is the network's. */
  error?: unknown
  buttonText?: string
  onButton?: () => unknown
}

const RELOAD = '重新加载'
/** The size of the picture: smaller on a short screen, so that the button below has its place there. */
const PICTURE = 'clamp(110px, 34cqh - 100px, 170px)'

/** The picture for a lost network. It has to be in the browser's cache before the network is lost. */
export const NO_NETWORK_PICTURE = 'assets/images/common/icon_net_error.png'

/**
 * The view that a page shows in place of its content, such as while it loads or when there is none. After a failure it
 * tries again by itself once the network is back, or the service.
 */
export function StatusView({ kind, message, error, buttonText, onButton }: Props) {
  useRetryAfterOutage(error, () => onButton?.())
  useMoments([moments.networkBack], () => kind === 'error' && onButton?.())
  const words = kind === 'error' && !isNetworksFault(error) ? errorToMessage(error, message) : ''
  useEffect(() => toastQueue.withdraw(words), [words])
  if (kind === 'loading') {
    return (
      <div className={css.status} role="status">
        <LoadingSpinner size={30} />
        <p className={css.text}>{message ?? '加载中...'}</p>
      </div>
    )
  }
  if (words) {
    return <StatusView kind="empty" message={words} buttonText={buttonText ?? RELOAD} onButton={onButton} />
  }
  if (kind === 'empty') {
    return (
      <div className={css.status}>
        <Asset
          name="assets/images/common/icon_no_data.png"
          width={PICTURE}
          height={PICTURE}
          fallback={<BasicIcon name="inbox" size={170} color="var(--color-icon)" />}
        />
        <p className={css.text}>{message ?? '一大波宝宝躺在数据库里\n我正在唤醒他们'}</p>
        {buttonText && <Button action={async () => onButton?.()}>{buttonText}</Button>}
      </div>
    )
  }
  return <ErrorView message={message} buttonText={buttonText} onButton={onButton} />
}

/** Whether an error counts as a fault of the network; also true when the error is unknown. */
const isNetworksFault = (error: unknown): boolean =>
  error === undefined ||
  isFetchFailure(error) ||
  (error instanceof TransportError && error.kind === 'connectionError')

function ErrorView({ message, buttonText, onButton }: Omit<Props, 'kind' | 'error'>) {
  useEffect(() => toastQueue.withdraw(lastNetworkToast()), [])
  return (
    <div className={css.status} role="alert">
      <Asset
        name={NO_NETWORK_PICTURE}
        width={PICTURE}
        height={PICTURE}
        fallback={<BasicIcon name="offline" size={170} color="var(--color-icon)" />}
      />
      <p className={css.title}>{message ?? '网络连接错误'}</p>
      <p className={css.hint}>请检查网络设置或尝试重新加载</p>
      <Button action={async () => onButton?.()}>{buttonText || RELOAD}</Button>
    </div>
  )
}
