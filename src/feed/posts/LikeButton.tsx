import { useState } from 'react'
import { LottieStill } from '~/ui/motion/LottieStill'
import { LottieView } from '~/ui/motion/LottieView'
import css from './LikeButton.module.css'
import { postLook } from './postLook'

interface Props {
  praised: boolean
  count: number
  onTap: () => void
}

/** The heart of a post, with the number of likes. Sparks fly when the post is liked while the button is in sight. */
export function LikeButton({ praised, count, onTap }: Props) {
  const { animation, size, row } = postLook().like
  const [shown, setShown] = useState({ praised, bursts: false })
  if (shown.praised !== praised) setShown({ praised, bursts: praised })
  const heart = { name: animation, width: size, height: size, className: css.heart }
  return (
    <button
      type="button"
      className={css.like}
      style={row}
      aria-pressed={praised}
      aria-label={count < 1 ? '赞' : `赞 ${count}`}
      onClick={onTap}
    >
      {shown.bursts ? <LottieView {...heart} loop={false} /> : <LottieStill {...heart} isOver={praised} />}
      <span>{count < 1 ? '赞' : count}</span>
    </button>
  )
}
