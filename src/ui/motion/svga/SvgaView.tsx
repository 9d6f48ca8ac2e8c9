import { type CSSProperties, type Ref, useEffect, useImperativeHandle, useRef } from 'react'
import { unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { playSvga } from './playSvga'
import type { SvgaMovie } from './SvgaMovie'

interface Props {
  /** The movie from `loadSvgaMovie`. Another movie begins anew. */
  movie: SvgaMovie
  /** The number of rounds before the movie stays on its last frame; 0 is for ever. */
  loops?: number
  /** The number of pixels that are drawn for each pixel of the movie. */
  scale?: number
  label?: string
  className?: string
  style?: CSSProperties
  ref?: Ref<HTMLCanvasElement>
}

/** Plays an SVGA animation. */
export function SvgaView({ movie, loops = 0, scale = 1, label = '', ...props }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useImperativeHandle(props.ref, () => canvas.current!)

  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context) return
    let life = new AbortController()
    const start = () =>
      unawaited(playSvga(context, movie, { loops, signal: life.signal }), (error) =>
        log.error('An SVGA animation has stopped', error),
      )
    const stop = () => {
      life.abort()
      life = new AbortController()
    }
    if (loops > 0) {
      start()
      return stop
    }
    // An endless animation rests while it is out of sight or on a covered page.
    const observer = new IntersectionObserver(([entry]) => {
      stop()
      if (entry?.isIntersecting) start()
    })
    observer.observe(context.canvas)
    return () => {
      observer.disconnect()
      stop()
    }
  }, [movie, loops])

  return (
    <canvas
      ref={canvas}
      width={Math.round(movie.width * scale)}
      height={Math.round(movie.height * scale)}
      role="img"
      aria-label={label}
      aria-hidden={label === ''}
      className={props.className}
      style={props.style}
    />
  )
}
