import type { ReactNode } from 'react'
import { Icon } from '../pictures/Icon'
import css from './Checkbox.module.css'

interface Props {
  checked: boolean
  onChange: (checked: boolean) => void
  size?: number
  children?: ReactNode
}

/** A round checkbox with its text. */
export function Checkbox({ checked, onChange, size = 18, children }: Props) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: the native box cannot take this look
    <button
      type="button"
      role="checkbox"
      className={css.box}
      aria-checked={checked}
      onClick={() => onChange(!checked)}
    >
      <span className={css.mark} style={{ width: size, height: size }}>
        <Icon name="check" size={size * 0.7} />
      </span>
      {children}
    </button>
  )
}
