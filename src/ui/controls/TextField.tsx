import type { ChangeEvent, CompositionEvent, ReactNode } from 'react'
import { cutText, textLength } from '~/core/characters'
import css from './TextField.module.css'

interface Props {
  value: string
  onChange: (text: string) => void
  hint?: string
  /** In characters as a reader counts them. */
  maxLength?: number
  /** Shows how many of them are used. */
  counter?: boolean
  /** Above 1 the field has as many lines. */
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

/** What a field with a longest text listens to, also one that is no `TextField`. */
export const typing = (onChange: (text: string) => void, maxLength: number) => ({
  // While somebody types pinyin the field holds the letters, which are more than the characters they become.
  onChange: ({ target, nativeEvent }: ChangeEvent<Field>) =>
    onChange((nativeEvent as InputEvent).isComposing ? target.value : cutText(target.value, maxLength)),
  onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) =>
    onChange(cutText(currentTarget.value, maxLength)),
})
