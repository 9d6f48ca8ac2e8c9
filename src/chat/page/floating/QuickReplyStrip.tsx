import { DISPLAY } from '~/im/models/ChatMessage'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailState } from '../../state/ChatDetailState'
import type { ChatPageActions } from '../ChatPageActions'
import css from './QuickReplyStrip.module.css'

/** Greetings to begin with: until the user has said something. */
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

/** The greetings to offer; none once the user has written. What the app has sent in the user's name does not count. */
export function greetingsFor({ detail, messages }: Pick<ChatDetailState, 'detail' | 'messages'>) {
  const hasWritten = messages.some(
    ({ displayKind, business }) => displayKind === DISPLAY.own && !business.simulate,
  )
  return detail?.showSystemReply && !hasWritten ? detail.quickReplyTextList : null
}
