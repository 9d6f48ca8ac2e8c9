import { useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { useWatch } from '~/ui/useWatch'
import { dispatchH5Action } from './dispatchH5Action'
import { webPageHandlers } from './H5ActionHandlers'
import { WebNavBar } from './WebNavBar'
import { WebView } from './WebView'
import { WebViewHost } from './WebViewHost'
import css from './WebViewPage.module.css'
import type { OwnPage } from './WebViewState'

/** How a page wants the bar above it. Only pages of the service can choose, since others could pose as the app. */
type WebNavMode = 'normal' | 'transparent' | 'hidden'

function navModeOf(page: OwnPage | null): WebNavMode {
  const nav = page && URL.canParse(page.address) ? new URL(page.address).searchParams.get('nav') : null
  return nav === 'n' ? 'transparent' : nav === 'h' ? 'hidden' : 'normal'
}

/** Shows a web page on the whole screen, and does what the page asks of the app. */
export default function WebViewPage({ url, title }: { url: string; title: string }) {
  const { signal, pop } = usePage()
  const [view] = useState(() => {
    const handlers = webPageHandlers({ signal, close: pop, reload: () => view.reload() })
    const view: WebView = new WebView(url, (action) => dispatchH5Action(action, handlers, signal))
    return view
  })
  const mode = useWatch(view, ({ page }) => navModeOf(page))
  const pageTitle = useWatch(view, ({ page }) => page?.title)
  return (
    <div className={css.page}>
      {mode === 'hidden' ? (
        <HiddenTitle name={pageTitle || title} />
      ) : (
        <WebNavBar view={view} givenTitle={title} clear={mode === 'transparent'} onClose={() => pop()} />
      )}
      <WebViewHost view={view} title={title} />
    </div>
  )
}
