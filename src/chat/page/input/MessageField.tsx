import { type ClipboardEvent, type KeyboardEvent, type Ref, useLayoutEffect, useRef } from 'react'
import { hasRealKeyboard } from '~/ui/helpers/hasRealKeyboard'
import { isComposing } from '~/ui/helpers/isComposing'
import { useWatch } from '~/ui/useWatch'
import type { ChatInput } from './ChatInput'
import { whenKeyboardIsUp } from './keyboard'
import css from './MessageField.module.css'

interface Props {
  input: ChatInput
  onSend: () => void
  onPicture: (picture: File) => void
  onTap: () => void
  ref: Ref<HTMLTextAreaElement>
}

/** The text field of a chat. It grows with its text, up to four lines. */
export function MessageField({ input, onSend, onPicture, onTap, ref }: Props) {
  const { text, start, end } = useWatch(input, ({ text, start, end }) => ({ text, start, end }))
  const box = useRef<HTMLDivElement>(null)

  // After a change from outside, such as an emoji, the cursor is put behind the new piece.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a cursor that the user moves is there already
  useLayoutEffect(() => {
    const field = box.current?.querySelector('textarea')
    if (!field) return
    if (field.selectionStart !== start || field.selectionEnd !== end) field.setSelectionRange(start, end)
  }, [text])

  const write = ({ value, selectionStart, selectionEnd }: HTMLTextAreaElement, isWhole: boolean) =>
    input.write({ text: value, start: selectionStart, end: selectionEnd }, isWhole)

  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.shiftKey || isComposing(event.nativeEvent) || !hasRealKeyboard())
      return
    event.preventDefault()
    onSend()
  }
  const onPaste = (event: ClipboardEvent) => {
    const picture = [...event.clipboardData.files].find(({ type }) => type.startsWith('image/'))
    if (!picture) return
    event.preventDefault()
    onPicture(picture)
  }
  return (
    <div ref={box} className={css.box}>
      <textarea
        ref={ref}
        data-message-field
        rows={1}
        value={text}
        placeholder="输入要发送的内容…"
        aria-label="消息"
        onChange={({ currentTarget, nativeEvent }) =>
          write(currentTarget, !(nativeEvent as InputEvent).isComposing)
        }
        onSelect={({ currentTarget }) =>
          input.select(currentTarget.selectionStart, currentTarget.selectionEnd)
        }
        onCompositionEnd={({ currentTarget }) => write(currentTarget, true)}
        onKeyDown={onKeyDown}
        onPaste={onPaste}
        onFocus={({ currentTarget }) =>
          whenKeyboardIsUp(() => document.activeElement === currentTarget && input.closePanel())
        }
        onClick={onTap}
      />
      {/* This copy of the text gives the field its height. */}
      <div className={css.mirror} aria-hidden="true">
        {`${text}\u200b`}
      </div>
    </div>
  )
}
