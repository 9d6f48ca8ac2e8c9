import { contentOf } from '~/im/models/ChatMessage'
import { useRemoval } from '~/ui/lists/useRemoval'
import { Asset } from '~/ui/pictures/Asset'
import css from './AiReplySuggestions.module.css'
import type { MessageViewProps } from './MessageActions'

/** Answers to choose from in a chat with an AI companion. */
export function AiReplySuggestions({ message, actions }: MessageViewProps) {
  // What is sent appears below, and moves the next answer under the finger.
  const choose = useRemoval((tip: string) => actions.onSuggestionTap(message, tip))
  const card = contentOf(message, 'AIChatTips')
  if (!card) return null
  const tips = [card.tips1, card.tips2, card.tips3].filter(Boolean)
  return (
    <div className={css.card}>
      <p className={css.title}>{card.title}</p>
      {tips.map((tip, index) => (
        <button key={index} type="button" className={css.tip} onClick={() => void choose(tip)}>
          <span className={css.text}>{tip}</span>
          <Asset name="assets/images/ai/icon_msg_ai_tips_send.png" width={20} height={20} />
        </button>
      ))}
    </div>
  )
}
