import { TitledPage } from '~/ui/controls/TitledPage'
import { StatusView } from '~/ui/feedback/StatusView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MessageGuidePage.module.css'

/** A picture that shows how to keep the phone's system from holding back messages. */
const MessageGuidePage = ({ title, imageUrl }: { title: string; imageUrl: string }) => (
  <TitledPage title={title}>
    {imageUrl ? (
      <div className={css.picture}>
        <NetworkImageView url={imageUrl} label={title} eager />
      </div>
    ) : (
      <StatusView kind="empty" message="暂无说明" />
    )}
  </TitledPage>
)
export default MessageGuidePage
