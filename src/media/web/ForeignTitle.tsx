import { useWatch } from '~/ui/useWatch'
import css from './ForeignTitle.module.css'
import type { WebView } from './WebView'
import { foreignHost } from './WebViewState'

interface Props {
  view: WebView
  /** The title from the code that has opened the page; only shown for that page. */
  title: string
  heading: 'h1' | 'h2'
}

/** The bar's title for foreign pages. Shows the page's host if it is known, but never the page's own title. */
export function ForeignTitle({ view, title, heading: Heading }: Props) {
  useWatch(view)
  const host = foreignHost(view)
  return (
    <div className={css.title}>
      <Heading>
        {host ? (
          <>
            {title && <span className={css.given}>{title}&nbsp;</span>}
            <span className={css.host}>
              <bdi dir="ltr">{host}</bdi>
            </span>
          </>
        ) : (
          '网页'
        )}
      </Heading>
      <p>外部网页，请勿轻易转账或填写密码</p>
    </div>
  )
}
