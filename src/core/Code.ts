import { log } from '~/platform/log'
import { Value } from './Notifier'

/** Time after which code that is still on its way gets a loading sign. */
const SLOW_MS = 300

type Phase = 'none' | 'loading' | 'slow' | 'ready' | 'failed'

/**
 * Counts the changes of `Code.phase` of all code: it has arrived, has failed or takes its time. Views that read a phase
 * watch this count.
 */
export const codeChanges = new Value(0)

/**
 * A piece of the app that is fetched when it is first needed, and kept. A page is drawn only when its code is there:
 * React would show a loading sign for 300 ms at least, however fast the code comes.
 */
export class Code<T> {
  readonly #fetch: () => Promise<T>
  #fetching: Promise<T | null> | null = null
  #phase: Phase = 'none'
  #value: T | null = null
  /** The number of failed tries since the code was last fetched. */
  failures = 0

  constructor(fetch: () => Promise<T>) {
    this.#fetch = fetch
  }

  get phase(): Phase {
    return this.#phase
  }
  get value(): T | null {
    return this.#value
  }
  /** Whether there is something to show: the code's view, a loading sign, or the message of a failure. */
  get isShowable(): boolean {
    return this.#phase !== 'none' && this.#phase !== 'loading'
  }

  /** Gives the code; null when it could not be fetched. The next call then tries again. */
  load(): Promise<T | null> {
    this.#fetching ??= this.#run()
    return this.#fetching
  }

  async #run(): Promise<T | null> {
    // A second try shows the loading sign at once, in place of the word of a failure.
    this.#change(this.failures > 0 ? 'slow' : 'loading')
    const slow = setTimeout(() => this.#change('slow'), SLOW_MS)
    try {
      this.#value = await this.#fetch()
      this.failures = 0
      this.#change('ready')
    } catch (error) {
      log.error('A piece of the app could not be fetched', error)
      this.failures++
      this.#fetching = null
      this.#change('failed')
    } finally {
      clearTimeout(slow)
    }
    return this.#value
  }

  #change(phase: Phase): void {
    this.#phase = phase
    codeChanges.set(codeChanges.state + 1)
  }
}
