import { useEffect, useState } from 'react'
import { AnimationQueue } from '~/gift/effects/AnimationQueue'
import { type AnimEventBean, giftEvents } from '~/gift/giftEvents'
import { SuperAnimationView } from '~/gift/SuperAnimationView'
import { usePage } from '~/navigation/usePage'

/** Plays the effects of great gifts over the whole call. */
export function GiftEffects() {
  const { signal } = usePage()
  const [queue] = useState(() => new AnimationQueue(signal))
  useEffect(() => {
    const shown = new AbortController()
    // The service doesn't say whose gift an effect belongs to. Somebody's many roses must not hide the call for minutes.
    const play = (animation: AnimEventBean) => queue.addAnimation(animation, { skipsWaiting: true })
    giftEvents.listen({ ANIMATION: play }, { signal: shown.signal })
    return () => shown.abort()
  }, [queue])
  return <SuperAnimationView queue={queue} />
}
