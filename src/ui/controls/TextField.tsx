import type { ReactNode } from 'react'
import { textLength } from '~/core/characters'
import { isComposing } from '../helpers/isComposing'
import css from './TextField.module.css'
import { typing } from './typing'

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
    ...typing(value, onChange, maxLength),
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
            if (event.key === 'Enter' && !isComposing(event.nativeEvent)) props.onEnter?.()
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
