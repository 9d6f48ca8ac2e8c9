import { stories } from '../../../art/stories/index.mjs'
import { SeededRandom } from '../../people/random'
import { demoPeople } from '../../people/relations'
import { perWorld, type World } from '../../world'

/** How far a user has come in a story. */
export interface Listening {
  readonly storyId: number
  /** The place in the story, in ms. */
  readonly position: number
  readonly ended: boolean
}

/** Which stories users have heard and liked. */
class Listeners {
  /** The stories that each user has heard, the last one first. */
  readonly #heard = new Map<number, readonly Listening[]>()
  readonly #liked = new Map<number, readonly number[]>()
  readonly #logs = new Map<string, { readonly userId: number; readonly storyId: number }>()
  readonly #plays = new Map<number, number>()

  heardBy(userId: number): readonly Listening[] {
    return this.#heard.get(userId) ?? []
  }

  /** The ids of the stories that a user likes, the last one first. */
  likedBy(userId: number): readonly number[] {
    return this.#liked.get(userId) ?? []
  }

  likesOf(storyId: number): number {
    return [...this.#liked.values()].flat().filter((id) => id === storyId).length
  }

  playsOf(storyId: number): number {
    return this.#plays.get(storyId) ?? 0
  }

  /** Likes a story, or takes the like back. Gives whether the user likes the story now. */
  toggleLike(userId: number, storyId: number): boolean {
    const liked = this.likedBy(userId)
    const others = liked.filter((id) => id !== storyId)
    const likes = others.length === liked.length
    this.#liked.set(userId, likes ? [storyId, ...others] : others)
    return likes
  }

  /** Notes that a user begins a story. Gives an id, by which later reports name this listening. */
  begin(userId: number, storyId: number, position: number): string {
    const id = `play${this.#logs.size + 1}`
    this.#logs.set(id, { userId, storyId })
    this.#plays.set(storyId, this.playsOf(storyId) + 1)
    this.note(userId, { storyId, position, ended: false })
    return id
  }

  isOpen(logId: string, userId: number, storyId: number): boolean {
    const log = this.#logs.get(logId)
    return log?.userId === userId && log.storyId === storyId
  }

  note(userId: number, listening: Listening): void {
    const others = this.heardBy(userId).filter(({ storyId }) => storyId !== listening.storyId)
    this.#heard.set(userId, [listening, ...others])
  }
}

/** Which stories users have heard and liked; demo users begin with some. */
export const listeners = perWorld((world: World) => {
  const all = new Listeners()
  for (const person of demoPeople(world)) {
    const sample = new SeededRandom(person.id).sample(stories, 3)
    for (const [at, { id }] of sample.entries()) {
      all.note(person.id, { storyId: id, position: 41_000 - 12_000 * at, ended: false })
      if (at !== 1) all.toggleLike(person.id, id)
    }
  }
  return all
})
