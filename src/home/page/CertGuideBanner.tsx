import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { certGuideClosedProvider } from '../info/applyHomeInfo'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import css from './overlays.module.css'

/** Invites the user to a verification, until the banner is closed. */
export function CertGuideBanner() {
  const guide = useWatch(homeInfoProvider, ({ data }) => data?.certGuide ?? null)
  const closed = useWatch(certGuideClosedProvider)
  if (!guide?.content || !guide.iconUrl || closed) return null
  const { content, highlightContent, iconUrl, touchType, touchValue } = guide
  const at = highlightContent ? content.indexOf(highlightContent) : -1
  return (
    <div className={css.cert} data-floats="high">
      <button
        type="button"
        className={css.certClose}
        aria-label="关闭"
        onClick={() => certGuideClosedProvider().set(true)}
      >
        <Asset name="assets/images/common/icon_close_grey_05.png" width={18} height={18} />
      </button>
      <NetworkImageView url={iconUrl} width={24} height={24} fit="contain" placeholder={null} />
      <span className={css.certText}>
        {at < 0 ? (
          content
        ) : (
          <>
            {content.slice(0, at)}
            <em>{highlightContent}</em>
            {content.slice(at + highlightContent.length)}
          </>
        )}
      </span>
      <button
        type="button"
        className={css.certGo}
        onClick={() => handleTouchAction(touchType, touchValue, '去认证')}
      >
        领取
      </button>
    </div>
  )
}
