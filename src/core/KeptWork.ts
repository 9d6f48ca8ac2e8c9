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
    this.#endTurn(id)
  }

  /** Waits until no other window does this work, and takes the turn. It ends with `remove`, or with the login. */
  async takeTurn(id: string): Promise<void> {
    const turn = new AbortController()
    this.#turns.set(id, turn)
    userScope.signal.addEventListener('abort', () => this.#endTurn(id), { once: true, signal: turn.signal })
    await platform.turns.take(this.#turnOf(id), turn.signal)
  }

  /** Whether a window does this work now; it may be this one. */
  isTaken(id: string): Promise<boolean> {
    return platform.turns.isTaken(this.#turnOf(id))
  }

  #endTurn(id: string): void {
    this.#turns.get(id)?.abort()
    this.#turns.delete(id)
  }

  #turnOf(id: string): string {
    return `${this.key} ${id}`
  }
}
