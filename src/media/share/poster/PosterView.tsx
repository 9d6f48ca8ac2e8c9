import { useLayoutEffect, useRef } from 'react'
import { type Poster, paintPoster } from './Poster'

interface Props {
  poster: Poster
  label: string
  className?: string
}

/** Shows a poster as it will be shared. */
export function PosterView({ poster, label, className }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useLayoutEffect(() => {
    if (canvas.current) paintPoster(canvas.current, poster)
  }, [poster])
  return <canvas ref={canvas} role="img" aria-label={label} className={className} />
}
