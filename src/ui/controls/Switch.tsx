import css from './Switch.module.css'

interface Props {
  on: boolean
  onChange: (on: boolean) => void
  label?: string
  disabled?: boolean
}

export function Switch({ on, onChange, label, disabled }: Props) {
  return (
    <button
      type="button"
      role="switch"
      className={css.switch}
      aria-checked={on}
      aria-label={label}
      disabled={disabled}
      onClick={() => onChange(!on)}
    />
  )
}

/** The picture of a switch, for a view that answers the taps itself. */
export function SwitchFace({ on }: { on: boolean }) {
  return <span className={css.switch} data-on={on} />
}
