import { Notifier } from '~/core/Notifier'

/** Something that the page says for a while; empty for nothing. */
export class PassingText extends Notifier<string> {
  readonly #endsWithFirst: boolean
  #timer: ReturnType<typeof setTimeout> | undefined

  /** A text that comes while another is shown has a time of its own, or takes over what is left of the other's. */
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
