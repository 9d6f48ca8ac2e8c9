import { type ReactNode, useEffect, useRef, useState } from 'react'
import css from './CrossFade.module.css'

interface Props {
  /** When it changes, the new content takes the place of the old one. */
  id: string
  children: ReactNode
}

export function CrossFade({ id, children }: Props) {
  const [shown, setShown] = useState(id)
  const [leaving, setLeaving] = useState<{ id: string; content: ReactNode } | null>(null)
  const last = useRef(children)
  useEffect(() => {
    last.current = children
  })
  if (shown !== id) {
    setLeaving({ id: shown, content: last.current })
    setShown(id)
  }
  return (
    <div className={css.place}>
      {leaving && (
        <div key={leaving.id} className={css.leaving} inert onAnimationEnd={() => setLeaving(null)}>
          {leaving.content}
        </div>
      )}
      <div key={id} className={leaving ? css.entering : undefined}>
        {children}
      </div>
    </div>
  )
}
