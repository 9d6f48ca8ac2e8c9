import { isWebAddress } from '~/core/isWebAddress'
import { shell } from '~/core/shell'
import { isTrustedOrigin, originOf } from '~/core/trustedOrigins'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { openUrlExternally } from './openExternally'
import css from './WebNavBar.module.css'
import { showsForeignPage, type WebView } from './WebView'

interface Props {
  view: WebView
  /** From whoever opened the page; the page's own takes its place. */
  givenTitle: string
  /** Shows the page behind the bar, without a title. */
  clear: boolean
  onClose: () => void
}

/** Where a page comes from that cannot be asked. Whoever was led there by a page of the service could be anywhere. */
const placeOf = (url: string) =>
  isWebAddress(url) && !isTrustedOrigin(originOf(url)) ? new URL(url).host : '网页'

/** Back through the web pages, and out of them at once. */
export function WebNavBar({ view, givenTitle, clear, onClose }: Props) {
  const { phase, page, address } = useWatch(view)
  const isForeign = showsForeignPage(view)
  return (
    <header className={`${css.bar} ${clear ? css.clear : ''}`}>
      <button type="button" aria-label="返回" onClick={shell.goBack}>
        <Icon name="back" size={24} />
      </button>
      <button type="button" aria-label="关闭" onClick={onClose}>
        <Icon name="close" size={20} />
      </button>
      <div className={css.title}>
        <h1>
          {page?.title || givenTitle || (phase === 'loading' && !isForeign ? '加载中...' : placeOf(view.url))}
        </h1>
        {isForeign && <p>外部网页，请勿轻信转账和填写密码的要求</p>}
      </div>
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
