import type { ReactNode } from 'react'
import { nameOfTouchAction } from '~/navigation/nameOfTouchAction'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './MineTile.module.css'
import { mineLook } from './mineLook'

interface Props {
  picture: string
  touchType: string
  touchValue: string
  /** A badge on the picture. */
  children?: ReactNode
}

/** A picture of the service's that opens something at a tap. Its words are part of the picture. */
export function MineTile({ picture, touchType, touchValue, children }: Props) {
  return (
    <button
      type="button"
      className={css.tile}
      aria-label={nameOfTouchAction(touchType)}
      onClick={() => mineLook().openEntry(touchType, touchValue)}
    >
      <NetworkImageView url={picture} height="100%" radius={8} />
      {children}
    </button>
  )
}
