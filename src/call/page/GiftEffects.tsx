import { useEffect, useState } from 'react'
import { AnimationQueue } from '~/gift/effects/AnimationQueue'
import { giftEvents } from '~/gift/giftEvents'
import { SuperAnimationView } from '~/gift/SuperAnimationView'
import { usePage } from '~/navigation/usePage'

/** Plays the effects of great gifts over the whole call. */
export function GiftEffects() {
  const { signal } = usePage()
  const [queue] = useState(() => new AnimationQueue(signal))
  useEffect(() => {
    const shown = new AbortController()
    giftEvents.listen({ ANIMATION: (animation) => queue.addAnimation(animation) }, { signal: shown.signal })
    return () => shown.abort()
  }, [queue])
  return <SuperAnimationView queue={queue} />
}
