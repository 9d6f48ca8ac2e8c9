import { type CSSProperties, useState } from 'react'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { Icon } from '~/ui/pictures/Icon'
import { sizeInAddress } from '~/ui/pictures/sizeInAddress'
import { useWatch } from '~/ui/useWatch'
import { dispatchH5Action } from './dispatchH5Action'
import { webSheetHandlers } from './H5ActionHandlers'
import { showsForeignPage, WebView } from './WebView'
import { WebViewHost } from './WebViewHost'
import css from './WebViewSheet.module.css'

interface Options {
  title?: string
  height?: number
  signal?: AbortSignal
}

const STANDARD_HEIGHT = 470

export function showWebViewSheet(url: string, { signal, title = '', height }: Options): Promise<void> {
  return openSheet(
    (close, closed) => (
      <WebViewSheet
        url={url}
        title={title}
        height={height ? `${height}px` : heightFor(url, title)}
        close={close}
        closed={closed}
      />
    ),
    { label: title || '网页', signal },
  )
}

/** A page may tell the size that it was drawn for; a text to read takes what there is. */
function heightFor(url: string, title: string): string {
  const size = sizeInAddress(url)
  if (size) return `calc(100cqw * ${size.height} / ${size.width})`
  return title ? '86cqh' : `${STANDARD_HEIGHT}px`
}

interface Props {
  url: string
  title: string
  height: string
  close: CloseDialog<void>
  closed: AbortSignal
}

function WebViewSheet({ url, title, height, close, closed }: Props) {
  const [view] = useState(() => {
    const handlers = webSheetHandlers({ signal: closed, close: () => close(), reload: () => view.reload() })
    const view: WebView = new WebView(url, (action) => dispatchH5Action(action, handlers, closed))
    return view
  })
  // Whoever is not of the service stands under a bar, so that he cannot pose as the app.
  const { phase } = useWatch(view)
  const hasBar = title !== '' || phase === 'failed' || phase === 'blocked' || showsForeignPage(view)
  return (
    <div className={css.sheet} data-plain={!hasBar} style={{ '--wanted-height': height } as CSSProperties}>
      {hasBar && (
        <header className={css.header}>
          <h2>{title || '外部网页'}</h2>
          <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
            <Icon name="close" size={20} />
          </button>
        </header>
      )}
      <WebViewHost view={view} title={title} />
    </div>
  )
}
