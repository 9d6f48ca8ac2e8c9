import { type ReactNode, useEffect, useRef, useState } from 'react'
import css from './CrossFade.module.css'

interface Props {
  /** A key for the content: when it changes, the new content fades in over the old. */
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
