import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import css from './ChatBackground.module.css'

/** Behind the messages: the picture that belongs to this chat, else the peer's portrait, blurred and dark. */
export function ChatBackground({ chat }: { chat: ChatDetailNotifier }) {
  const { url, sharp } = useWatch(chat, ({ detail }) => {
    const { bgType, url } = detail?.chatBg ?? { bgType: '', url: '' }
    const isPicture = url !== '' && (bgType === 'Img' || bgType === 'Animation')
    return {
      url: isPicture ? url : (detail?.friendUser.headPic ?? ''),
      sharp: isPicture && bgType === 'Animation',
    }
  })
  return (
    <div className={css.background} aria-hidden="true">
      {url && (
        <NetworkImageView
          url={url}
          width={sharp ? '100%' : '50%'}
          height={sharp ? '100%' : '50%'}
          className={sharp ? undefined : css.blurred}
          placeholder={null}
          errorView={null}
          eager
        />
      )}
    </div>
  )
}
