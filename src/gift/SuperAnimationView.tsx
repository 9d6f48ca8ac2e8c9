import { WebpAnimationImage } from '~/ui/motion/webp/WebpAnimationImage'
import { useWatch } from '~/ui/useWatch'
import type { AnimationQueue } from './effects/AnimationQueue'
import css from './SuperAnimationView.module.css'

/** Plays the effects of a queue over the view's parent; touches go through. */
export function SuperAnimationView({ queue, width }: { queue: AnimationQueue; width?: number }) {
  const effect = useWatch(queue)
  if (!effect) return null
  const { source, bytes, isLeaving } = effect
  return (
    <div className={css.effect} data-effect={isLeaving ? 'leaving' : 'shown'}>
      <WebpAnimationImage
        bytes={bytes}
        loopCount={source.playCount}
        width={width ?? source.width ?? '100%'}
        height={source.height ?? '100%'}
        onFinished={queue.finished}
        onError={queue.failed}
      />
    </div>
  )
}
