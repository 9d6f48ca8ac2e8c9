import { TitledPage } from '~/ui/controls/TitledPage'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MessageGuidePage.module.css'

/** How to keep the phone's system from holding back messages. */
const MessageGuidePage = ({ title, imageUrl }: { title: string; imageUrl: string }) => (
  <TitledPage title={title}>
    <div className={css.picture}>
      <NetworkImageView url={imageUrl} label={title} eager />
    </div>
  </TitledPage>
)
export default MessageGuidePage
