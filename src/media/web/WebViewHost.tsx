import { useLayoutEffect, useRef } from 'react'
import { isWebAddress } from '~/core/isWebAddress'
import { isTrustedOrigin, originOf } from '~/core/trustedOrigins'
import { useFrame } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { openUrlExternally } from './openExternally'
import { useCallBegins } from './useCallBegins'
import type { WebView } from './WebView'
import css from './WebViewHost.module.css'

/** Draws the frame of a `WebView`, and what stands in its place while there is no page to see. */
export function WebViewHost({ view, title }: { view: WebView; title: string }) {
  const { phase, address, attempt } = useWatch(view)
  return (
    <div className={css.host} data-phase={phase}>
      {isWebAddress(view.url) && phase !== 'stopped' && <Frame key={attempt} view={view} title={title} />}
      {phase !== 'shown' && (
        <div className={css.status}>
          {phase === 'loading' && isOwn(view) && <StatusView kind="loading" />}
          {phase === 'failed' && <StatusView kind="error" onButton={() => view.retry()} />}
          {phase === 'stopped' && (
            <StatusView
              kind="empty"
              message="该网页占用过多，已停止运行"
              buttonText="重新加载"
              onButton={() => view.retry()}
            />
          )}
          {phase === 'blocked' && (
            <StatusView
              kind="empty"
              message="该网页无法在应用内打开"
              buttonText={isWebAddress(address) ? '用浏览器打开' : undefined}
              onButton={() => openUrlExternally(address)}
            />
          )}
        </div>
      )}
    </div>
  )
}

const isOwn = (view: WebView) => isTrustedOrigin(originOf(view.url))

/** What pages may do in their frame. They never lead the app itself elsewhere, open windows or start downloads. */
const FREEDOMS = 'allow-scripts allow-same-origin allow-forms'
/** What a page plays stops while another page lies over it, and does not go on by itself. */
const MEDIA = "autoplay; media-playback-while-not-visible 'none'"

function Frame({ view, title }: { view: WebView; title: string }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const own = isOwn(view)
  const callBegins = useCallBegins()
  useFrame()
  // Before its page can say the first word.
  useLayoutEffect(() => (frame.current ? view.attach(frame.current) : undefined), [view])
  return (
    <iframe
      ref={frame}
      className={css.frame}
      // Of a page of one's own the first thing to see is the page, of others whatever comes.
      data-own={own}
      data-silent={callBegins}
      src={view.url}
      title={title || '网页'}
      sandbox={own ? `${FREEDOMS} allow-modals` : FREEDOMS}
      allow={own ? `${MEDIA}; clipboard-write` : MEDIA}
      referrerPolicy="no-referrer"
    />
  )
}
