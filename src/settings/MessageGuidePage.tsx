import { SettingPage } from '~/ui/controls/SettingPage'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'

/** How to keep the phone's system from holding back messages. */
const MessageGuidePage = ({ title, imageUrl }: { title: string; imageUrl: string }) => (
  <SettingPage title={title}>
    <NetworkImageView url={imageUrl} label={title} eager />
  </SettingPage>
)
export default MessageGuidePage
