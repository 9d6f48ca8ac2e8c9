import { Notifier } from '~/core/Notifier'
import { log } from '~/platform/log'

/** A list has rested for so long before a film of it begins. */
const REST_MS = 100

/** From where to where something reaches on the screen. */
interface Extent {
  readonly top: number
  readonly bottom: number
}

/** What the screen and the player say of a list. */
export interface Surroundings {
  /** The area in which the list scrolls; null while it has none. */
  readonly area: () => Extent | null
  /** The box of a film; null while it is not in the document. */
  readonly box: (film: number) => Extent | null
  /** Whether the list still has the one player: others may have taken it. */
  readonly hasPlayer: () => boolean
  /** Frees the player, unless somebody else has it by now. */
  readonly freePlayer: () => void
}

/** What kinds of lists do in different ways. */
export interface AutoplayRule {
  /** Which place of the list plays, of those whose films are wholly in sight: one at least. */
  readonly choose: (inSight: readonly number[]) => number | undefined
  /** A film that plays goes on while the list scrolls, until less than half of it is in sight. */
  readonly playsOn: boolean
}

/**
 * Which film of a list plays: one at a time, chosen when the list has come to rest, and none while the user does not
 * see the list. It knows no view: what happens is told to it, and it asks its surroundings where the films are.
 */
export class Autoplay extends Notifier<number | null> {
  #films: readonly (number | null)[] = []
  #isShown = false
  #isScrolling = false
  /** Runs from a reason to choose until the choice. */
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly around: Surroundings,
    private readonly rule: AutoplayRule,
  ) {
    super(null)
  }

  /** The films of the list as it now is, by place; null for a place without one. */
  setFilms(films: readonly (number | null)[]): void {
    this.#films = films
    this.#chooseSoon()
  }

  /** Fast rows are drawn without their films, which then come after the list has stopped. */
  filmDrawn(): void {
    if (this.state === null) this.#chooseSoon()
  }

  /** Whether the user sees the list: no other page or tab lies over it, and the app is in front. */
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

  /** The list has stopped, and no finger holds it. */
  rested(): void {
    this.#isScrolling = false
    this.#chooseSoon()
  }

  /** A further reason changes nothing while the timer runs: the choice is made from what is there in the end. */
  #chooseSoon(): void {
    if (!this.#isShown || this.#isScrolling) return
    this.#timer ??= setTimeout(() => {
      this.#timer = undefined
      const film = this.#choose()
      // A film that has lost the player has to be seen as stopped before it can begin anew.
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
