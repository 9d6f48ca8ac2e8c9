import { shell } from '~/core/shell'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { ForeignTitle } from './ForeignTitle'
import { openUrlExternally } from './openExternally'
import css from './WebNavBar.module.css'
import type { WebView } from './WebView'
import { foreignHost, showsForeignPage } from './WebViewState'

interface Props {
  view: WebView
  /** The title from the code that has opened the page, shown until the page tells its own. */
  givenTitle: string
  /** Whether the page shows through the bar, which then has no title. */
  clear: boolean
  onClose: () => void
}

/** The bar above a web page: one button goes back through the web pages, the other closes them all. */
export function WebNavBar({ view, givenTitle, clear, onClose }: Props) {
  const { phase, page, address } = useWatch(view)
  const isForeign = showsForeignPage(view)
  const title = page?.title || givenTitle
  const isLoading = !title && phase === 'loading'
  return (
    <header className={`${css.bar} ${clear ? css.clear : ''}`}>
      <button type="button" aria-label="返回" onClick={shell.goBack}>
        <Icon name="back" size={24} />
      </button>
      <button type="button" aria-label="关闭" onClick={onClose}>
        <Icon name="close" size={20} />
      </button>
      {isForeign ? (
        <ForeignTitle view={view} title={givenTitle} heading="h1" />
      ) : (
        <h1 className={css.title} aria-busy={isLoading}>
          {isLoading ? '加载中...' : title || foreignHost(view) || '网页'}
        </h1>
      )}
      <span className={css.end}>
        {isForeign && (
          <button type="button" aria-label="用浏览器打开" onClick={() => openUrlExternally(address)}>
            <Icon name="globe" size={20} />
          </button>
        )}
      </span>
    </header>
  )
}
