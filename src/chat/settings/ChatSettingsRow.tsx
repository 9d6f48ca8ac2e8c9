import type { ReactNode } from 'react'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './ChatSettingsRow.module.css'

interface RowProps {
  title: string
  /** A view at the right end, such as a switch; it replaces the arrow. */
  trailing?: ReactNode
  subtitle?: string
  /** Whether the row can be tapped; otherwise it is grey. */
  active?: boolean
  showArrow?: boolean
  topDivider?: boolean
  onTap?: () => void
}

export function ChatSettingsRow({ title, trailing, subtitle, active = true, ...props }: RowProps) {
  const { showArrow, topDivider, onTap } = props
  const content = (
    <>
      <b className={active ? css.title : css.inactive}>{title}</b>
      {subtitle && <span className={css.subtitle}>{subtitle}</span>}
      {trailing ?? (showArrow && <SettingsArrowIcon />)}
    </>
  )
  const look = `${css.row} ${topDivider ? css.divided : ''}`
  return active && onTap ? (
    <button type="button" className={look} onClick={onTap}>
      {content}
    </button>
  ) : (
    <div className={look}>{content}</div>
  )
}

interface HeaderProps {
  avatar: string
  name: string
  level: number
  sign: string
  onTap?: () => void
}

/** The first row of a chat's settings: the person whom they are about. */
export function ChatSettingsHeaderRow({ avatar, name, level, sign, onTap }: HeaderProps) {
  return (
    <button type="button" className={css.header} onClick={onTap}>
      <NetworkImageView
        url={avatar}
        width={60}
        height={60}
        radius={8}
        placeholder={<AvatarPlaceholder />}
        errorView={<AvatarPlaceholder />}
      />
      <span className={css.person}>
        <span className={css.name}>
          <b>{name}</b>
          {level > 0 && <span className={css.level}>Lv.{level}</span>}
        </span>
        {sign && <span className={css.sign}>{sign}</span>}
      </span>
      <SettingsArrowIcon />
    </button>
  )
}

function SettingsArrowIcon() {
  return (
    <Asset
      name="assets/images/mine/icon_arrow_msg_setting.png"
      width={22}
      height={22}
      fallback={<Icon name="forward" size={20} color="var(--color-icon)" />}
      className={css.arrow}
    />
  )
}

function AvatarPlaceholder() {
  return (
    <span className={css.nobody}>
      <Icon name="person" size={30} color="var(--white)" />
    </span>
  )
}
