import type { ChatMessage } from '~/im/models/ChatMessage'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './annotations.module.css'

interface Props {
  message: ChatMessage
  onQuoteTap: (message: ChatMessage) => void
}

/** The post that a message quotes. */
export function QuoteBar({ message, onQuoteTap }: Props) {
  const quote = message.business.quoteInfo
  if (!quote) return null
  return (
    <button type="button" className={css.quote} onClick={() => onQuoteTap(message)}>
      {quote.pic && (
        <span className={css.quotePicture}>
          <NetworkImageView url={quote.pic} width={20} height={20} radius={4} />
          {quote.postType === 'Video' && (
            <Asset
              name="assets/images/message/icon_home_pager_play.png"
              width={12}
              height={12}
              className={css.play}
            />
          )}
        </span>
      )}
      <span className={css.quoteText}>{quote.content || '查看内容'}</span>
    </button>
  )
}
