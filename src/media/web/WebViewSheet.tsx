import { type CSSProperties, useState } from 'react'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { Icon } from '~/ui/pictures/Icon'
import { sizeInAddress } from '~/ui/pictures/sizeInAddress'
import { useWatch } from '~/ui/useWatch'
import { dispatchH5Action } from './dispatchH5Action'
import { ForeignTitle } from './ForeignTitle'
import { webSheetHandlers } from './H5ActionHandlers'
import { useRemovedByCall } from './useRemovedByCall'
import { WebView } from './WebView'
import { WebViewHost } from './WebViewHost'
import css from './WebViewSheet.module.css'
import { showsForeignPage } from './WebViewState'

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

/** Gives the sheet's height. It follows the size in the page's address, if any; texts get most of the screen. */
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

const WebViewSheet = (props: Props) => !useRemovedByCall() && <SheetContent {...props} />

function SheetContent({ url, title, height, close, closed }: Props) {
  const [view] = useState(() => {
    const handlers = webSheetHandlers({ signal: closed, close: () => close(), reload: () => view.reload() })
    const view: WebView = new WebView(url, (action) => dispatchH5Action(action, handlers, closed))
    return view
  })
  // Pages of other hosts get a bar, so that they can't pose as the app.
  const { phase } = useWatch(view)
  const isForeign = showsForeignPage(view)
  const hasBar = title !== '' || isForeign || !(phase === 'loading' || phase === 'shown')
  return (
    <div className={css.sheet} data-plain={!hasBar} style={{ '--wanted-height': height } as CSSProperties}>
      {hasBar && (
        <header className={css.header}>
          {isForeign ? <ForeignTitle view={view} title={title} heading="h2" /> : <h2>{title || '网页'}</h2>}
          <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
            <Icon name="close" size={20} />
          </button>
        </header>
      )}
      <WebViewHost view={view} title={title} />
    </div>
  )
}
