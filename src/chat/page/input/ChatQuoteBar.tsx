import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'
import css from './ChatQuoteBar.module.css'

/** The post that the next message quotes; a tap drops it. */
export function ChatQuoteBar({ chat }: { chat: ChatDetailNotifier }) {
  const quote = useWatch(chat, (state) => state.pendingQuote)
  if (!quote) return null
  return (
    <button
      type="button"
      className={css.bar}
      aria-label="取消引用"
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => chat.setPendingQuote(null)}
    >
      <span className={css.box}>
        {quote.pic && (
          <span className={css.picture}>
            <NetworkImageView url={quote.pic} width={20} height={20} radius={4} />
            {quote.postType === 'Video' && (
              <Asset name="assets/images/common/icon_video_play.png" width={12} height={12} />
            )}
          </span>
        )}
        <span className={css.text}>{quote.content || '查看内容'}</span>
      </span>
    </button>
  )
}
