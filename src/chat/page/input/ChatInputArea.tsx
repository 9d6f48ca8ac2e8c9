import { type MouseEvent, useEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import { ExpressionAnimationBean } from '~/im/messageTypes/expressionMessages'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { SECOND_TAP_MS } from '~/ui/useMeantTaps'
import { useWatch } from '~/ui/useWatch'
import type { ChatPageActions } from '../ChatPageActions'
import { PressToTalkButton } from '../voice/PressToTalkButton'
import css from './ChatInputArea.module.css'
import { ChatQuoteBar } from './ChatQuoteBar'
import { EmojiPanel } from './EmojiPanel'
import { keyboard } from './keyboard'
import { MessageField } from './MessageField'
import { PanelArea } from './PanelArea'
import { ToolBar } from './ToolBar'

/** Keeps the focus in the text field when a button is pressed, so that the keyboard stays open. */
const keepFocus = (event: MouseEvent) => event.preventDefault()

/** The area below the messages: the text field, the panels and the buttons. */
export function ChatInputArea({ page }: { page: ChatPageActions }) {
  const { chat, input } = page
  const { panel, voiceMode, hasText } = useWatch(input, ({ panel, voiceMode, text }) => ({
    panel,
    voiceMode,
    hasText: text.trim() !== '',
  }))
  const field = useRef<HTMLTextAreaElement>(null)

  useEffect(() => {
    if (hasRealKeyboard()) field.current?.focus({ preventScroll: true })
  }, [])

  // When a panel replaces the keyboard, the list is taller for a moment, and then no longer shows its end.
  const keyboardHeight = useWatch(keyboard, ({ height }) => height)
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is the change that matters
  useEffect(() => {
    if (input.state.panel !== 'none') page.scrollToNewest()
  }, [keyboardHeight])

  const toggleVoice = () => {
    flushSync(() => input.toggleVoice())
    // The field gets the focus in the tap's own event: otherwise phones show no keyboard.
    field.current?.focus({ preventScroll: true })
  }
  const sentAt = useRef(-SECOND_TAP_MS)
  const toggleEmoji = () => {
    // After sending, the emoji button comes where the send button was.
    if (performance.now() - sentAt.current < SECOND_TAP_MS) return
    if (panel === 'emoji') {
      // The panel closes only when the keyboard is open.
      field.current?.focus({ preventScroll: true })
    } else {
      field.current?.blur()
      input.toggleEmoji()
    }
    page.scrollToNewest()
  }
  const send = (isByKey = false) => {
    if (!page.sendText()) return
    sentAt.current = performance.now()
    // The send button vanishes with the text, and would take the focus with it. After a tap on a phone the field isn't
    // focused, so that no keyboard opens by itself.
    if (isByKey || hasRealKeyboard()) field.current?.focus({ preventScroll: true })
  }
  return (
    <footer className={css.area}>
      <ChatQuoteBar chat={chat} />
      <div className={css.board}>
        <div className={css.row}>
          <IconButton
            label={voiceMode ? '键盘' : '语音'}
            icon={voiceMode ? 'icon_keyboard' : 'icon_voice_msg'}
            onTap={toggleVoice}
          />
          <div className={css.field}>
            {voiceMode ? (
              <PressToTalkButton onRecorded={({ path, seconds }) => page.sendVoice(path, seconds)} />
            ) : (
              <>
                <MessageField
                  ref={field}
                  input={input}
                  onSend={() => send()}
                  onPicture={page.sendPasted}
                  onTap={page.scrollToNewest}
                />
                <button
                  type="button"
                  className={css.replies}
                  aria-label="快捷回复"
                  onClick={page.openQuickReplies}
                >
                  <Asset
                    name="assets/images/message/icon_fast_reply_more_white.png"
                    width={30}
                    height={30}
                    fallback={<Icon name="more" size={20} />}
                  />
                </button>
              </>
            )}
          </div>
          {!chat.isAiTarget && (
            <IconButton
              label={panel === 'emoji' ? '键盘' : '表情'}
              icon={panel === 'emoji' ? 'icon_keyboard' : 'icon_emoji'}
              onTap={toggleEmoji}
            />
          )}
          {hasText && (
            <button
              type="button"
              className={css.send}
              onMouseDown={keepFocus}
              onClick={({ detail }) => send(detail === 0)}
            >
              发送
            </button>
          )}
        </div>
        <ToolBar
          isAi={chat.isAiTarget}
          onPicture={page.sendPicture}
          onFriendSpace={page.openFriendSpace}
          onAiChatPay={page.openAiChatPay}
          onGift={page.openGiftPanel}
          onCall={page.call}
        />
        <PanelArea open={panel === 'emoji'}>
          <EmojiPanel
            onPick={(code) => input.insert(code)}
            onPickAnimated={(code) =>
              page.sendAnimatedEmoji(ExpressionAnimationBean.make({ expressionId: code, name: code }))
            }
            onDelete={() => input.deleteBackward()}
            onSend={() => send()}
            onWrite={() => field.current?.focus({ preventScroll: true })}
          />
        </PanelArea>
      </div>
    </footer>
  )
}

function IconButton({ label, icon, onTap }: { label: string; icon: string; onTap: () => void }) {
  return (
    <button type="button" className={css.icon} aria-label={label} onMouseDown={keepFocus} onClick={onTap}>
      <Asset name={`assets/images/message/${icon}.png`} width={30} height={30} fallback={label} />
    </button>
  )
}
