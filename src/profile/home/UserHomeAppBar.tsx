import type { CSSProperties } from 'react'
import { usePage } from '~/navigation/usePage'
import { Asset } from '~/ui/pictures/Asset'
import { Icon, type IconName } from '~/ui/pictures/Icon'
import css from './UserHomeAppBar.module.css'
import { userHomeLook } from './userHomeLook'

interface Props {
  nickname: string
  /** How far the page has been scrolled: 0 shows the pictures through the bar, 1 is a white bar. */
  filled: number
  /** True when there are no pictures behind the bar: its icons are then dark from the start. */
  plain: boolean
  /** Opens the menu; missing on the user's own page, which has none. */
  onMore?: () => void
}

export function UserHomeAppBar({ nickname, filled, plain, onMore }: Props) {
  const { pop } = usePage()
  const { back, more } = userHomeLook().bar
  const tone = filled > 0.5 || plain ? 'black' : 'white'
  return (
    <div className={css.bar} style={{ '--filled': filled } as CSSProperties}>
      <AppBarIconButton
        label="返回"
        picture={`${back}_${tone}_01.png`}
        fallback="back"
        dark={tone === 'black'}
        onClick={() => pop()}
      />
      <span className={css.name}>{nickname}</span>
      {onMore ? (
        <AppBarIconButton
          label="更多"
          picture={`${more}_${tone}_01.png`}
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
  const { size } = userHomeLook().bar
  return (
    <button type="button" className={css.button} aria-label={label} onClick={onClick}>
      <Asset
        name={picture}
        width={size}
        height={size}
        fallback={<Icon name={fallback} color={dark ? 'var(--color-text)' : 'var(--white)'} />}
      />
    </button>
  )
}
