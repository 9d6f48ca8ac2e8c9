import type { CSSProperties } from 'react'
import { usePage } from '~/navigation/usePage'
import { Asset } from '~/ui/pictures/Asset'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import css from './UserHomeAppBar.module.css'

interface Props {
  nickname: string
  /** How far the page has been scrolled: 0 shows the pictures through the bar, 1 is a white bar. */
  filled: number
  /** There are no pictures behind the bar: its signs are dark from the start. */
  plain: boolean
  /** Missing on the user's own page. */
  onMore?: () => void
}

export function UserHomeAppBar({ nickname, filled, plain, onMore }: Props) {
  const { pop } = usePage()
  const tone = filled > 0.5 || plain ? 'black' : 'white'
  return (
    <div className={css.bar} style={{ '--filled': filled } as CSSProperties}>
      <AppBarIconButton
        label="返回"
        picture={`common/icon_back_${tone}_01`}
        fallback="back"
        dark={tone === 'black'}
        onClick={() => pop()}
      />
      <span className={css.name}>{nickname}</span>
      {onMore ? (
        <AppBarIconButton
          label="更多"
          picture={`user_home/icon_more_${tone}_01`}
          fallback="more"
          dark={tone === 'black'}
          onClick={onMore}
        />
      ) : (
        <span />
      )}
    </div>
  )
}

interface ButtonProps {
  label: string
  picture: string
  fallback: IconName
  dark: boolean
  onClick: () => void
}

function AppBarIconButton({ label, picture, fallback, dark, onClick }: ButtonProps) {
  return (
    <button type="button" className={css.button} aria-label={label} onClick={onClick}>
      <Asset
        name={`assets/images/${picture}.png`}
        width={24}
        height={24}
        fallback={<Icon name={fallback} color={dark ? 'var(--color-text)' : 'var(--white)'} />}
      />
    </button>
  )
}
