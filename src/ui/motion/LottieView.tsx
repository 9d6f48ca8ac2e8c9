import type { AnimationItem } from 'lottie-web'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { painted } from '~/core/afterPaint'
import { afterFirst } from '~/core/comesFirst'
import { moments } from '~/core/moments'
import { log } from '~/platform/log'
import { assetUrl } from '../pictures/Asset'
import { useResting } from '../useResting'
import { useInSight, useShown } from '../useShown'
import { wantsLessMotion } from './wantsLessMotion'

interface Props {
  /** The name of an animation of the app, such as "assets/json/home.json". */
  name: string
  width?: number | string
  height?: number | string
  /** Whether the animation plays. When this becomes false, it goes back to its first frame. */
  playing?: boolean
  loop?: boolean
  /** Whether the animation goes on while nobody touches the phone, since it shows that something is under way. */
  restless?: boolean
  onComplete?: () => void
  /** A view for when the file cannot be played; nothing by default. */
  fallback?: ReactNode
  className?: string
}

/**
 * Plays a vector animation; a missing or broken file leaves the place empty. A repeating animation rests while nobody
 * sees it, and on its first picture while nobody touches the phone. Users who want less motion see the first picture of
 * a repeating animation, and the last picture of any other.
 */
export function LottieView({ name, width, height, playing = true, loop = true, restless, ...props }: Props) {
  const box = useRef<HTMLSpanElement>(null)
  const [animation, setAnimation] = useState<AnimationItem | null>(null)
  const [failed, setFailed] = useState(false)
  const inSight = useInSight(box)
  const shown = useShown() && inSight
  const resting = useResting() && !restless
  const complete = useRef(props.onComplete)
  complete.current = props.onComplete
  const endsRound = useRef(false)

  useEffect(() => {
    const owner = new AbortController()
    let item: AnimationItem | null = null
    // The page comes first: its animations take longer than everything else on it.
    const seen = painted()
    const load = async () => {
      const [{ default: player }, data] = await Promise.all([loadPlayer(), loadFile(name), seen])
      if (owner.signal.aborted || !box.current) return
      // The player changes the data that it gets, so it gets a copy.
      const animationData = structuredClone(data)
      item = player.loadAnimation({
        container: box.current,
        renderer: 'canvas',
        autoplay: false,
        loop,
        animationData,
      })
      // The files have half as many pictures a second as the screen. Without subframes each is drawn only once.
      item.setSubframe(false)
      // Both listeners stay for good: a destroyed animation throws when one is removed.
      item.addEventListener('complete', () => complete.current?.())
      item.addEventListener('loopComplete', () => endsRound.current && item?.goToAndStop(0, true))
      setFailed(false)
      setAnimation(item)
    }
    const start = () =>
      load().catch((error) => {
        log.error(`Animation ${name} cannot be played`, error)
        if (owner.signal.aborted) return
        setFailed(true)
        // The file may have failed to load only because the network was gone.
        moments.networkBack.add(start, { once: true, signal: owner.signal })
      })
    void start()
    return () => {
      owner.abort()
      item?.destroy()
      setAnimation(null)
    }
  }, [name, loop])

  useEffect(() => {
    if (!animation) return
    if (!playing || (loop && wantsLessMotion())) return animation.goToAndStop(0, true)
    if (wantsLessMotion()) {
      animation.goToAndStop(animation.totalFrames - 1, true)
      complete.current?.()
      return
    }
    if (loop && !shown) return animation.pause()
    endsRound.current = resting
    animation.play()
  }, [animation, playing, loop, shown, resting])

  return (
    <span
      ref={box}
      aria-hidden="true"
      className={props.className}
      style={{ display: 'inline-block', flex: 'none', contain: 'layout', width, height }}
    >
      {failed && props.fallback}
    </span>
  )
}

const fetched = new Map<string, Promise<unknown>>()

/** Fetches something once, and again after a failure. On a slow line the page's content comes first. */
function fetchOnce<T>(name: string, load: () => Promise<T>): Promise<T> {
  let work = fetched.get(name) as Promise<T> | undefined
  if (!work) {
    work = afterFirst().then(load)
    work.catch(() => fetched.delete(name))
    fetched.set(name, work)
  }
  return work
}

/** Loads the player that draws on a canvas: an animation that never ends costs a quarter of what it costs as SVG. */
export const loadPlayer = () =>
  fetchOnce('player', () => import('lottie-web/build/player/lottie_light_canvas'))

export const loadFile = (name: string): Promise<unknown> =>
  fetchOnce(name, async () => {
    const answer = await fetch(assetUrl(name))
    if (!answer.ok) throw new Error(`${answer.status}`)
    return answer.json()
  })
