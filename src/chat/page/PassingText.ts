import { Notifier } from '~/core/Notifier'

/** Something that the page says for a while; empty for nothing. */
export class PassingText extends Notifier<string> {
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor() {
    super('')
  }

  show(text: string, ms: number): void {
    if (text.trim() === '' || ms <= 0) return
    this.publish(text)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => this.publish(''), ms)
  }
}
