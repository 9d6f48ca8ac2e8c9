import type { Ref } from 'react'
import { typedDigits } from './phoneRules'
import css from './SmsCodeBoxes.module.css'

interface Props {
  value: string
  /** The last digits that were refused. */
  refused: string
  onChange: (text: string) => void
  length?: number
  onEnter?: () => void
  /** A password rather than a code from an SMS: its digits are not shown. */
  secret?: boolean
  ref?: Ref<HTMLInputElement>
}

/** A field for a few digits, one box each. The phone offers the code of a new SMS by itself. */
export function SmsCodeBoxes({ value, refused, onChange, length = 4, onEnter, secret = false, ref }: Props) {
  return (
    <div className={css.boxes}>
      <input
        ref={ref}
        className={css.input}
        value={value}
        onChange={(event) => onChange(typedDigits(event.target.value, value, refused).slice(0, length))}
        onSelect={({ currentTarget }) => {
          // The cursor is not seen, so it always stands behind the last digit.
          const end = currentTarget.value.length
          if (currentTarget.selectionStart !== end) currentTarget.setSelectionRange(end, end)
        }}
        onKeyDown={(event) => event.key === 'Enter' && onEnter?.()}
        inputMode="numeric"
        type={secret ? 'password' : 'text'}
        autoComplete={secret ? 'off' : 'one-time-code'}
        aria-label={secret ? '密码' : '短信验证码'}
      />
      {Array.from({ length }, (_, index) => (
        <span
          key={index}
          className={secret ? `${css.box} ${css.round}` : css.box}
          data-next={index === Math.min(value.length, length - 1)}
          data-empty={index >= value.length}
          aria-hidden="true"
        >
          {secret ? value[index] && '•' : value[index]}
        </span>
      ))}
    </div>
  )
}
