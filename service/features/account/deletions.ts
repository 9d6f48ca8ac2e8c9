import { randomBytes } from 'node:crypto'
import { CODE, refuse } from '../../call'
import type { Person } from '../../people/Person'
import { perWorld } from '../../world'

const DAYS = 7

/** The accounts whose owners have asked for their deletion. For some days they can take that back, but not log in. */
class Deletions {
  /** The users by the token that takes the deletion back. */
  readonly #pending = new Map<string, number>()

  begin(userId: number): void {
    if (!this.has(userId)) this.#pending.set(randomBytes(16).toString('hex'), userId)
  }

  /** Takes a deletion back; false for an unknown token. */
  withdraw(token: string): boolean {
    return this.#pending.delete(token)
  }

  has(userId: number): boolean {
    return this.#tokenOf(userId) !== undefined
  }

  refuseDeleted({ id }: Person): void {
    const token = this.#tokenOf(id)
    if (!token) return
    const tips = `该账号正在注销中，${DAYS}天后将永久删除。撤回注销后可以继续使用。`
    throw refuse(CODE.cancellationPending, '该账号正在注销中', { tips, token })
  }

  #tokenOf(userId: number): string | undefined {
    return [...this.#pending].find(([, id]) => id === userId)?.[0]
  }
}

export const deletions = perWorld(() => new Deletions())
