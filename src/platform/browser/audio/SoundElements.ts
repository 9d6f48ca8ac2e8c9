/** A ring, the tone at a call's end, a message and a voice may come without a tap between them. */
const SPARE = 4

/**
 * The media elements of all sounds. Some web views let one sound only within seconds of a touch, unless it was loaded
 * during one: so a few that were are always kept, and each comes back after its use.
 */
export class SoundElements {
  readonly #spare: HTMLAudioElement[] = []

  /** During each touch. */
  readonly load = (): void => {
    while (this.#spare.length < SPARE) this.#spare.push(new Audio())
    for (const element of this.#spare) element.load()
  }

  take(): HTMLAudioElement {
    return this.#spare.pop() ?? new Audio()
  }

  /** Silent, and without listeners. */
  giveBack(element: HTMLAudioElement): void {
    if (this.#spare.length < SPARE) this.#spare.push(element)
  }
}
