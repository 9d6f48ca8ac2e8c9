import { Notifier } from '~/core/Notifier'
import { sleep, unawaited, withLimit } from '~/core/signals'
import { log } from '~/platform/log'
import { loadAnimation } from '~/ui/motion/webp/loadAnimation'
import { AnimEventBean } from '../giftEvents'
import { type EffectSource, pickEffectSource } from './effectSource'

const FADE_MS = 300
/** The longest time that an effect may take to load, and to play: others wait for it. */
const LOAD_MS = 10_000
const PLAY_MS = 15_000
/**
 * How many effects of the peer may wait. Anybody can write messages that look like gifts; without a limit their effects
 * would cover the page for as long as they come.
 */
const MOST_OF_PEER = 3

interface Waiting {
  readonly animation: AnimEventBean
  readonly isPeers: boolean
}

interface Effect {
  readonly source: EffectSource
  /** The effect's file, in a new array for each time that it is played. */
  readonly bytes: Uint8Array
  readonly isLeaving: boolean
}

/** Effects that are played over a page, one after the other: hand it to a `SuperAnimationView`. */
export class AnimationQueue extends Notifier<Effect | null> {
  readonly #signal: AbortSignal
  readonly #waiting: Waiting[] = []
  #isPlaying = false
  #ended: (() => void) | null = null

  /** `signal` is the page's. */
  constructor(signal: AbortSignal) {
    super(null)
    this.#signal = signal
  }

  /**
   * Adds an effect. Further effects of the peer are left out while `MOST_OF_PEER` wait; the user's own all play. With
   * `skipsWaiting` an effect is left out that waits already.
   */
  addAnimation(animation: AnimEventBean, { isPeers = false, skipsWaiting = false } = {}): void {
    if (skipsWaiting && this.#waiting.some((one) => AnimEventBean.equal(one.animation, animation))) return
    if (isPeers && this.#waiting.filter((one) => one.isPeers).length >= MOST_OF_PEER) return
    this.#waiting.push({ animation, isPeers })
    if (!this.#isPlaying) unawaited(this.#playAll(), (error) => log.error('Effects have stopped', error))
  }

  /** Hears from the view that it has played the effect to its end. */
  readonly finished = (): void => this.#ended?.()

  /** Hears from the view that it could not play the effect; the next effect follows at once. */
  readonly failed = (): void => {
    this.publish(null)
    this.#ended?.()
  }

  async #playAll(): Promise<void> {
    this.#isPlaying = true
    for (let next = this.#waiting.shift(); next; next = this.#waiting.shift()) {
      const source = pickEffectSource(next.animation)
      try {
        if (source) await this.#play(source)
      } catch (error) {
        this.#signal.throwIfAborted()
        log.error('SuperAnimationView load error: ', error)
      }
      this.publish(null)
    }
    this.#isPlaying = false
  }

  async #play(source: EffectSource): Promise<void> {
    const bytes = await withLimit(LOAD_MS, this.#signal, (signal) => loadAnimation(source.url, signal))
    const ended = new Promise<void>((resolve) => {
      this.#ended = resolve
    })
    this.publish({ source, bytes, isLeaving: false })
    await Promise.race([ended, sleep(PLAY_MS, this.#signal)])
    if (!this.state) return
    this.publish({ ...this.state, isLeaving: true })
    await sleep(FADE_MS, this.#signal)
  }
}
