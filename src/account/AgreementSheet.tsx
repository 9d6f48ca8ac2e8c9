import { useEffect, useState } from 'react'
import type { CloseDialog } from '~/ui/dialogs/openDialog'
import { openSheet } from '~/ui/dialogs/openDialog'
import { StatusView } from '~/ui/feedback/StatusView'
import { Icon } from '~/ui/pictures/Icon'
import css from './AgreementSheet.module.css'

interface Document {
  readonly url: string
  readonly title: string
}

/**
 * Shows an agreement in a sheet over the page that asks for it. It needs no page of its own, because the
 * privacy terms are read before the rest of the app has started.
 */
export function openAgreementSheet(document: Document, signal?: AbortSignal): Promise<void> {
  return openSheet((close) => <AgreementSheet {...document} close={close} />, {
    label: document.title,
    signal,
  })
}

function AgreementSheet({ url, title, close }: Document & { close: CloseDialog<void> }) {
  const [state, setState] = useState<'checking' | 'loading' | 'shown' | 'failed'>('checking')

  // A frame does not tell when its page cannot be had: it would show the browser's own error page.
  useEffect(() => {
    if (state !== 'checking') return
    const asking = new AbortController()
    fetch(url, { mode: 'no-cors', credentials: 'omit', signal: asking.signal }).then(
      ({ ok, type }) => setState(ok || type === 'opaque' ? 'loading' : 'failed'),
      () => asking.signal.aborted || setState('failed'),
    )
    return () => asking.abort()
  }, [url, state])

  return (
    <div className={css.sheet}>
      <header className={css.header}>
        <h2>{title}</h2>
        <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
          <Icon name="close" size={20} />
        </button>
      </header>
      <div className={css.body}>
        {(state === 'loading' || state === 'shown') && (
          <iframe
            className={css.frame}
            data-shown={state === 'shown'}
            src={url}
            title={title}
            sandbox=""
            referrerPolicy="no-referrer"
            onLoad={() => setState('shown')}
          />
        )}
        {state !== 'shown' && (
          <div className={css.status}>
            {state === 'failed' ? (
              <StatusView kind="error" onButton={() => setState('checking')} />
            ) : (
              <StatusView kind="loading" />
            )}
          </div>
        )}
      </div>
    </div>
  )
}
