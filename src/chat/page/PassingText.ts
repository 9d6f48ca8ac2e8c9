import { Notifier } from '~/core/Notifier'

/** A text that the page shows for a while; "" when there is none. */
export class PassingText extends Notifier<string> {
  readonly #endsWithFirst: boolean
  #timer: ReturnType<typeof setTimeout> | undefined

  /**
   * With `endsWithFirst` a text that replaces another disappears when the first would have; otherwise it has its own
   * time.
   */
  constructor({ endsWithFirst = false } = {}) {
    super('')
    this.#endsWithFirst = endsWithFirst
  }

  show(text: string, ms: number): void {
    if (text.trim() === '' || ms <= 0) return
    const keepsTime = this.#endsWithFirst && this.state !== ''
    this.publish(text)
    if (keepsTime) return
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.publish(''), ms)
  }

  hide(): void {
    clearTimeout(this.#timer)
    this.publish('')
  }
}
