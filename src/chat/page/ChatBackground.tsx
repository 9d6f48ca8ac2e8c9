import { BackgroundFilm } from '~/media/video/BackgroundFilm'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../state/ChatDetailNotifier'
import css from './ChatBackground.module.css'

/** The background of a chat: its own picture or film, or else the peer's portrait, blurred. */
export function ChatBackground({ chat }: { chat: ChatDetailNotifier }) {
  const { bgType, url, portrait } = useWatch(chat, ({ detail }) => ({
    bgType: detail?.chatBg?.url ? detail.chatBg.bgType : '',
    url: detail?.chatBg?.url ?? '',
    portrait: detail?.friendUser.headPic ?? '',
  }))
  return (
    <div className={css.background} aria-hidden="true">
      {bgType === 'Mp4' ? (
        <BackgroundFilm key={url} url={url} cover={<Blurred url={portrait} />} />
      ) : bgType === 'Animation' ? (
        <NetworkImageView url={url} width="100%" height="100%" placeholder={null} errorView={null} eager />
      ) : (
        <Blurred url={bgType === 'Img' ? url : portrait} />
      )}
    </div>
  )
}

const Blurred = ({ url }: { url: string }) =>
  url && (
    <NetworkImageView
      url={url}
      width="50%"
      height="50%"
      className={css.blurred}
      placeholder={null}
      errorView={null}
      eager
    />
  )
