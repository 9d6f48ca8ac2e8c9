import { useLayoutEffect, useRef } from 'react'
import { isWebAddress } from '~/core/isWebAddress'
import { isTrustedOrigin, originOf } from '~/core/trustedOrigins'
import { useFrame } from '~/navigation/usePage'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { openUrlExternally } from './openExternally'
import { useCallBegins } from './useCallBegins'
import { COVERED_MEDIA } from './useRemovedByCall'
import type { WebView } from './WebView'
import css from './WebViewHost.module.css'

/** Draws the frame of a `WebView`, or a message while there is no page to show. */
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
              message="该网页占用资源过多，已停止运行"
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

/** What pages may do in their frame. They can't lead the app itself elsewhere, open windows or start downloads. */
const FREEDOMS = 'allow-scripts allow-same-origin allow-forms'
/** Stops sound and films of a page while another page covers it; they don't go on by themselves. */
const MEDIA = `autoplay; ${COVERED_MEDIA} 'none'`

function Frame({ view, title }: { view: WebView; title: string }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const own = isOwn(view)
  const callBegins = useCallBegins()
  useFrame()
  // Runs before the page in the frame can send its first message.
  useLayoutEffect(() => (frame.current ? view.attach(frame.current) : undefined), [view])
  return (
    <iframe
      ref={frame}
      className={css.frame}
      // A page of the service stays hidden until it is ready; other pages are shown while they load.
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
