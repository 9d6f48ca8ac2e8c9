import { NavBar } from '~/ui/controls/NavBar'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MessageGuidePage.module.css'

/** How to keep the phone's system from holding back messages. */
const MessageGuidePage = ({ title, imageUrl }: { title: string; imageUrl: string }) => (
  <main className={css.page}>
    <NavBar title={title} />
    <div className={css.picture}>
      <NetworkImageView url={imageUrl} label={title} eager />
    </div>
  </main>
)
export default MessageGuidePage
