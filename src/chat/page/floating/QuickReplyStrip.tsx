import { isWrittenByUser } from '~/im/models/ChatMessage'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailState } from '../../state/ChatDetailState'
import type { ChatPageActions } from '../ChatPageActions'
import css from './QuickReplyStrip.module.css'

/** A strip of greetings to send with one tap, until the user has written something. */
export function QuickReplyStrip({ page }: { page: ChatPageActions }) {
  const greetings = useWatch(page.chat, greetingsFor)
  if (!greetings) return null
  return (
    <div className={css.strip}>
      {greetings.length === 0 ? (
        <button type="button" onClick={page.openQuickReplies}>
          点击添加招呼语，更快抓住缘分
        </button>
      ) : (
        greetings.map(({ replyId, content }) => (
          <button key={replyId} type="button" onClick={() => page.sendSuggestion(content, replyId)}>
            {content}
          </button>
        ))
      )}
    </div>
  )
}

/**
 * The greetings to offer; an empty list once the user has written. Messages that the app has sent in the user's name do
 * not count.
 */
export function greetingsFor({ detail, messages }: Pick<ChatDetailState, 'detail' | 'messages'>) {
  return detail?.showSystemReply && !messages.some(isWrittenByUser) ? detail.quickReplyTextList : null
}
