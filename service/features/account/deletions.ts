import { randomBytes } from 'node:crypto'
import { CODE, refuse } from '../../call'
import type { Person } from '../../people/Person'
import { perWorld, type World } from '../../world'

const DAYS = 7
const DAY = 24 * 3_600_000

interface Deletion {
  readonly userId: number
  /** When the account will be deleted, in ms since the epoch. */
  readonly due: number
}

/** The accounts whose owners have asked for their deletion. For some days they can take that back, but not log in. */
class Deletions {
  /** The deletions by the token that takes them back. */
  readonly #pending = new Map<string, Deletion>()
  readonly #done = new Set<number>()

  constructor(private readonly world: World) {}

  begin(userId: number): void {
    if (this.has(userId)) return
    this.#pending.set(randomBytes(16).toString('hex'), { userId, due: this.world.now() + DAYS * DAY })
  }

  /** Takes a deletion back; false for an unknown token. */
  withdraw(token: string): boolean {
    return this.#pending.delete(token)
  }

  /** Gives the users whose time is over, once each. */
  takeDue(): number[] {
    const due = [...this.#pending].filter(([, deletion]) => deletion.due <= this.world.now())
    for (const [token, { userId }] of due) {
      this.#pending.delete(token)
      this.#done.add(userId)
    }
    return due.map(([, { userId }]) => userId)
  }

  wasDeleted(userId: number): boolean {
    return this.#done.has(userId)
  }

  has(userId: number): boolean {
    return this.#find(userId) !== undefined
  }

  refuseDeleted({ id }: Person): void {
    const found = this.#find(id)
    if (!found) return
    const [token, { due }] = found
    const days = Math.ceil((due - this.world.now()) / DAY)
    const tips = `该账号正在注销中，${days}天后将永久删除。撤回注销后可以继续使用。`
    throw refuse(CODE.cancellationPending, '该账号正在注销中', { tips, token })
  }

  #find(userId: number): [token: string, Deletion] | undefined {
    return [...this.#pending].find(([, deletion]) => deletion.userId === userId)
  }
}

export const deletions = perWorld((world) => new Deletions(world))
