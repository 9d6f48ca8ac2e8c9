import { platform } from '~/platform/current'
import { KeptList } from './KeptList'
import { userScope } from './userScope'

/**
 * Kept work of the logged-in user that one window of the browser does at a time: the one that has added it, or else the
 * first one that takes its turn after that window has gone.
 */
export class KeptWork extends KeptList {
  readonly #turns = new Map<string, AbortController>()

  override add(entry: Parameters<KeptList['add']>[0]): Promise<void> {
    if (!this.#turns.has(entry.id)) void this.takeTurn(entry.id)
    return super.add(entry)
  }

  override async remove(id: string): Promise<void> {
    await super.remove(id)
    this.#turns.get(id)?.abort()
    this.#turns.delete(id)
  }

  /** Waits until no other window does this work, and takes the turn. It ends with `remove`, or with the login. */
  async takeTurn(id: string): Promise<void> {
    const turn = new AbortController()
    this.#turns.set(id, turn)
    userScope.signal.addEventListener('abort', () => turn.abort(), { once: true, signal: turn.signal })
    await platform.turns.take(`${this.key} ${id}`, turn.signal)
  }
}
