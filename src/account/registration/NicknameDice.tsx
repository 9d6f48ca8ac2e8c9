import { useRef } from 'react'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { Asset } from '~/ui/pictures/Asset'
import css from './NicknameDice.module.css'

const TURN = { duration: 500, easing: 'ease-in-out' }

/** A button that asks for another nickname, and turns once. */
export function NicknameDice({ picture, onTap }: { picture: string; onTap: () => void }) {
  const dice = useRef<HTMLSpanElement>(null)
  return (
    <button
      type="button"
      className={css.button}
      aria-label="换一个昵称"
      onClick={() => {
        if (!wantsLessMotion()) dice.current?.animate({ rotate: ['0deg', '360deg'] }, TURN)
        onTap()
      }}
    >
      <span ref={dice}>
        <Asset name={picture} width={24} />
      </span>
    </button>
  )
}
