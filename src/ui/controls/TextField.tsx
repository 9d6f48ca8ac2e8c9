import type { CSSProperties, HTMLAttributes, ReactNode, Ref } from 'react'
import { cutText, textLength } from '../helpers/text'
import { Icon } from '../pictures/Icon'
import css from './TextField.module.css'

interface Props {
  value: string
  onChange: (text: string) => void
  hint?: string
  /** In characters as a reader counts them. */
  maxLength?: number
  /** Shows how many of them are used. */
  counter?: boolean
  clearable?: boolean
  /** Above 1 the field has as many lines. */
  rows?: number
  type?: 'text' | 'tel' | 'number' | 'password' | 'search'
  inputMode?: HTMLAttributes<HTMLInputElement>['inputMode']
  enterKeyHint?: HTMLAttributes<HTMLInputElement>['enterKeyHint']
  onEnter?: () => void
  autoFocus?: boolean
  disabled?: boolean
  label?: string
  before?: ReactNode
  after?: ReactNode
  className?: string
  style?: CSSProperties
  ref?: Ref<HTMLInputElement & HTMLTextAreaElement>
}

export function TextField({
  value,
  onChange,
  maxLength = Number.POSITIVE_INFINITY,
  rows = 1,
  ...props
}: Props) {
  const common = {
    ref: props.ref,
    className: css.input,
    value,
    placeholder: props.hint,
    disabled: props.disabled,
    autoFocus: props.autoFocus,
    enterKeyHint: props.enterKeyHint,
    'aria-label': props.label ?? props.hint,
    // A text that is still being composed (pinyin) is longer than what becomes of it.
    onChange: ({ target, nativeEvent }: React.ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      onChange((nativeEvent as InputEvent).isComposing ? target.value : cutText(target.value, maxLength)),
    onCompositionEnd: ({ currentTarget }: React.CompositionEvent<HTMLInputElement | HTMLTextAreaElement>) =>
      onChange(cutText(currentTarget.value, maxLength)),
  }
  return (
    <div
      className={[css.field, rows > 1 && css.tall, props.className].filter(Boolean).join(' ')}
      style={props.style}
    >
      {props.before}
      {rows > 1 ? (
        <textarea rows={rows} {...common} />
      ) : (
        <input
          type={props.type ?? 'text'}
          inputMode={props.inputMode}
          autoComplete="off"
          onKeyDown={(event) => {
            if (event.key === 'Enter' && !event.nativeEvent.isComposing) props.onEnter?.()
          }}
          {...common}
        />
      )}
      {props.clearable && value !== '' && (
        <button type="button" className={css.clear} aria-label="清除" onClick={() => onChange('')}>
          <Icon name="close" size={12} />
        </button>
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
