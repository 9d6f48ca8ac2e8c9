import type { ChangeEvent, CompositionEvent, ReactNode } from 'react'
import { cutText, textLength } from '~/core/characters'
import css from './TextField.module.css'

interface Props {
  value: string
  onChange: (text: string) => void
  hint?: string
  /** The longest text, in characters as a reader counts them. */
  maxLength?: number
  /** Whether the number of used characters is shown. */
  counter?: boolean
  /** The number of lines. */
  rows?: number
  onEnter?: () => void
  autoFocus?: boolean
  label?: string
  before?: ReactNode
  after?: ReactNode
  className?: string
}

export function TextField({
  value,
  onChange,
  maxLength = Number.POSITIVE_INFINITY,
  rows = 1,
  ...props
}: Props) {
  const common = {
    className: css.input,
    value,
    placeholder: props.hint,
    autoFocus: props.autoFocus,
    'aria-label': props.label ?? props.hint,
    ...typing(onChange, maxLength),
  }
  return (
    <div className={[css.field, rows > 1 && css.tall, props.className].filter(Boolean).join(' ')}>
      {props.before}
      {rows > 1 ? (
        <textarea rows={rows} {...common} />
      ) : (
        <input
          type="text"
          autoComplete="off"
          onKeyDown={(event) => {
            if (event.key === 'Enter' && !event.nativeEvent.isComposing) props.onEnter?.()
          }}
          {...common}
        />
      )}
      {props.counter && (
        <span className={css.count}>
          {textLength(value)}/{maxLength}
        </span>
      )}
      {props.after}
    </div>
  )
}

type Field = HTMLInputElement | HTMLTextAreaElement

/** The listeners of a field whose text has a greatest length; also for fields that are no `TextField`. */
export const typing = (onChange: (text: string) => void, maxLength: number) => ({
  // While pinyin is typed, the field holds its letters, which are more than the characters that replace them. So the
  // text is cut only afterwards.
  onChange: ({ target, nativeEvent }: ChangeEvent<Field>) =>
    onChange((nativeEvent as InputEvent).isComposing ? target.value : cutText(target.value, maxLength)),
  onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) =>
    onChange(cutText(currentTarget.value, maxLength)),
})
