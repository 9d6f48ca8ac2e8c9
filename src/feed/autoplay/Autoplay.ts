import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'

/** How long a list rests before one of its films begins. */
const REST_MS = 100

/** The upper and lower edge of something on the screen. */
interface Extent {
  readonly top: number
  readonly bottom: number
}

/** What an `Autoplay` asks about the screen and the player. */
export interface Surroundings {
  /** The area in which the list scrolls; null while there is none. */
  readonly area: () => Extent | null
  /** The box of a film; null while the film is not in the document. */
  readonly box: (film: number) => Extent | null
  /** Whether the list still has the player, which all lists share: another list may have taken it. */
  readonly hasPlayer: () => boolean
  /** Frees the player, unless another list has taken it. */
  readonly freePlayer: () => void
}

/** The rule by which a list plays its films; kinds of lists differ in it. */
export interface AutoplayRule {
  /** Chooses the place whose film plays, among the places whose films are wholly in sight. There is at least one. */
  readonly choose: (inSight: readonly number[]) => number | undefined
  /** Whether a film goes on while the list scrolls, as long as at least half of the film is in sight. */
  readonly playsOn: boolean
}

/**
 * Chooses which film of a list plays: one at a time, chosen when the list has come to rest, and none while the user
 * doesn't see the list. The state is the id of the playing film. This class knows no view: it is told what happens, and
 * asks its surroundings where the films are.
 */
export class Autoplay extends Notifier<number | null> {
  #films: readonly (number | null)[] = []
  #isShown = false
  #isScrolling = false
  /** Runs from the first reason to choose a film until the choice. */
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly around: Surroundings,
    private readonly rule: AutoplayRule,
  ) {
    super(null)
  }

  /** Takes the present films of the list, by place; null stands for a place without a film. */
  setFilms(films: readonly (number | null)[]): void {
    this.#films = films
    this.#chooseSoon()
  }

  /** Tells that a film was drawn. Rows that pass fast get their films only once the list has stopped. */
  filmDrawn(): void {
    if (this.state === null) this.#chooseSoon()
  }

  /** Takes whether the user sees the list: no other page or tab lies over it, and the app is in front. */
  setShown(isShown: boolean): void {
    this.#isShown = isShown
    this.#isScrolling = false
    if (isShown) {
      this.#chooseSoon()
    } else {
      this.#dropChoice()
      if (this.state !== null) this.around.freePlayer()
      this.#play(null)
    }
  }

  scrolled(): void {
    this.#dropChoice()
    this.#isScrolling = true
    if (this.state !== null && !(this.rule.playsOn && this.#isHalfInSight(this.state))) this.#play(null)
  }

  /** Tells that the list has stopped and that no finger holds it. */
  rested(): void {
    this.#isScrolling = false
    this.#chooseSoon()
  }

  /** Chooses a film after a moment, from the films that are there then. Further reasons change nothing meanwhile. */
  #chooseSoon(): void {
    if (!this.#isShown || this.#isScrolling) return
    this.#timer ??= setTimeout(() => {
      this.#timer = undefined
      const film = this.#choose()
      // A film that has lost the player must be seen as stopped before it can begin anew.
      const isLost = film !== null && film === this.state && !this.around.hasPlayer()
      this.#play(isLost ? null : film)
      if (isLost) this.#chooseSoon()
    }, REST_MS)
  }

  #dropChoice(): void {
    clearTimeout(this.#timer)
    this.#timer = undefined
  }

  #choose(): number | null {
    const area = this.around.area()
    if (!area) return null
    const inSight = this.#films.flatMap((film, place) => {
      const box = film === null ? null : this.around.box(film)
      return box && box.top >= area.top && box.bottom <= area.bottom ? [place] : []
    })
    const place = inSight.length > 0 ? this.rule.choose(inSight) : undefined
    return place === undefined ? null : (this.#films[place] ?? null)
  }

  #isHalfInSight(film: number): boolean {
    const [area, box] = [this.around.area(), this.around.box(film)]
    if (!area || !box) return false
    const seen = Math.min(box.bottom, area.bottom) - Math.max(box.top, area.top)
    return seen >= (box.bottom - box.top) / 2
  }

  #play(film: number | null): void {
    if (film === this.state) return
    log(`Film ${film ?? 'none'} plays after ${this.state ?? 'none'}`)
    this.publish(film)
  }
}
