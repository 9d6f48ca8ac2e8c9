/**
 * The number of spare elements. A ring, the tone at a call's end, a message and a voice may come without a tap between
 * them.
 */
const SPARE = 4

/**
 * The media elements of all sounds. Some web views allow a sound only within seconds of a touch, unless its element was
 * loaded during one. So a few such elements are always kept, and each comes back after its use.
 */
export class SoundElements {
  readonly #spare: HTMLAudioElement[] = []

  /** Loads spare elements; runs during each touch. */
  readonly load = (): void => {
    while (this.#spare.length < SPARE) this.#spare.push(new Audio())
    for (const element of this.#spare) element.load()
  }

  take(): HTMLAudioElement {
    return this.#spare.pop() ?? new Audio()
  }

  /** Takes back an element, which must be silent and without listeners. */
  giveBack(element: HTMLAudioElement): void {
    if (this.#spare.length < SPARE) this.#spare.push(element)
  }
}
