import { useWatch } from '~/ui/useWatch'
import css from './ForeignTitle.module.css'
import type { WebView } from './WebView'
import { foreignHost } from './WebViewState'

interface Props {
  view: WebView
  /** From whoever opened the page, for that page alone. */
  title: string
  heading: 'h1' | 'h2'
}

/** Stands over a page of somebody else: whose it is, as far as the app can know, never what it says of itself. */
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
      <p>外部网页，请勿轻信转账和填写密码的要求</p>
    </div>
  )
}
