import type { ReactNode } from 'react'
import { LoadingSpinner } from '../motion/LoadingSpinner'
import { Asset } from '../pictures/Asset'
import { Icon } from '../pictures/Icon'
import css from './SettingRow.module.css'
import { SwitchFace } from './Switch'

interface Props {
  title: ReactNode
  /** A value or a switch at the right end. */
  trailing?: ReactNode
  onClick?: () => void
}
interface SwitchableProps extends Props {
  arrow?: boolean
  enabled?: boolean
}

const arrowPicture = (
  <Asset
    name="assets/images/mine/icon_arrow_home_page.png"
    width={12}
    height={12}
    fallback={<Icon name="forward" size={12} color="var(--color-icon)" />}
  />
)

/** A row of a settings page that opens something. */
export function SettingRow(props: Props) {
  return <SwitchableSettingRow {...props} />
}

/**
 * A row of a settings page that can be disabled, or drawn without the arrow. Like all rows here it is never "disabled"
 * for the browser, or it would lose the focus while its change is saved.
 */
export function SwitchableSettingRow({
  title,
  trailing,
  onClick,
  arrow = true,
  enabled = true,
}: SwitchableProps) {
  return (
    <button
      type="button"
      className={css.row}
      aria-disabled={!enabled}
      onClick={enabled ? onClick : undefined}
    >
      <span className={css.title}>{title}</span>
      <span className={css.trailing}>{trailing}</span>
      {arrow && arrowPicture}
    </button>
  )
}

/** A row of a settings page with the arrow at its right end, unless `trailing` stands there. */
export function OptionalTrailingSettingRow({ arrow = true, ...props }: SwitchableProps) {
  return <SwitchableSettingRow {...props} arrow={arrow && props.trailing === undefined} />
}

interface SwitchRowProps {
  title: string
  /** A small second line. */
  note?: string
  on: boolean
  enabled?: boolean
  /** Whether the change is under way. */
  busy?: boolean
  onToggle: () => void
}

/** A setting that a tap anywhere on its row turns on or off. */
export function SwitchRow({ title, note, on, enabled = true, busy = false, onToggle }: SwitchRowProps) {
  return (
    <button
      type="button"
      role="switch"
      aria-checked={on}
      aria-busy={busy}
      className={css.row}
      aria-disabled={!enabled}
      onClick={enabled ? onToggle : undefined}
    >
      <span className={css.title}>
        {title}
        {note && <small className={css.note}>{note}</small>}
      </span>
      <span className={css.trailing}>{busy ? <LoadingSpinner size={20} /> : <SwitchFace on={on} />}</span>
    </button>
  )
}

/** A card around rows that belong together. */
export function SettingCard({ children }: { children: ReactNode }) {
  return <div className={css.card}>{children}</div>
}
