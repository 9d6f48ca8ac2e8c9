import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { parseSenderIdNum } from '~/im/userIds'
import { openImagePreview } from '~/media/public'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { isOwn } from './bubbleLook'
import { ChatPictureView } from './ChatPictureView'
import css from './contents.module.css'
import type { MessageViewProps } from './MessageActions'

export function PictureBubble({ message, actions }: MessageViewProps) {
  const picture = contentOf(message, 'Pic')
  if (!picture) return null
  const own = isOwn(message)
  const source = picture.remoteUrl || picture.localUrl
  // The sender's id comes from the messaging service: the message itself could name anybody.
  const reportUserId = own ? 0 : (parseSenderIdNum(message.sdkMessage.senderUserId) ?? 0)
  return (
    <button
      type="button"
      className={own ? css.ownPicture : css.peerPicture}
      aria-label="查看图片"
      onClick={() => source && openImagePreview([source], { reportUserId })}
    >
      <ChatPictureView
        url={picture.remoteUrl}
        localPath={picture.localUrl}
        width={picture.width}
        height={picture.height}
        preferLocal={own}
        onMeasured={(width, height) => actions.onPictureMeasured(message, width, height)}
      />
    </button>
  )
}

export function MemeBubble({ message }: { message: ChatMessage }) {
  const meme = contentOf(message, 'Expression_Image')
  if (!meme) return null
  return (
    <NetworkImageView
      url={meme.url}
      width={150}
      height={150}
      radius={12}
      label="动画表情"
      placeholder={loading}
      errorView={missing}
    />
  )
}

const loading = (
  <span className={css.noPicture}>
    <LoadingSpinner kind="inline" />
  </span>
)
const missing = (
  <span className={css.noPicture}>
    <Icon name="brokenImage" size={36} color="var(--color-icon)" />
  </span>
)
