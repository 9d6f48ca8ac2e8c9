import { log } from '../../log'
import { browserTurns } from '../browserTurns'
import type { ImStore } from './ImStore'
import type { ImTransaction } from './ImTransaction'
import { olderThan } from './rows'

/** The number of messages that are deleted in one transaction; more would hold up other work. */
const PIECE = 50
/** The rest between two pieces, in ms. There is no hurry, since nobody can read the messages any more. */
const REST_MS = 20

/**
 * Takes the messages of deleted conversations from the disk, with the files that were still to be sent: piece by piece,
 * so that the page and the store have time for everything else. What the end of the app interrupts goes on with the next
 * start.
 */
export class ImSweeper {
  readonly #stopped = new AbortController()
  #last: Promise<void> = Promise.resolve()

  constructor(
    private readonly store: () => Promise<ImStore>,
    /** The name of the turn that the windows of the account take. */
    private readonly name: string,
    private readonly deleteFile: (path: string) => Promise<void> = async () => {},
  ) {}

  /** Begins, or goes on after the present run. */
  run(): void {
    this.#last = this.#last.then(() => this.#takeTurn())
  }

  stop(): void {
    this.#stopped.abort()
  }

  async #takeTurn(): Promise<void> {
    const turn = new AbortController()
    const signal = AbortSignal.any([turn.signal, this.#stopped.signal])
    try {
      await browserTurns.take(this.name, signal)
      if (!signal.aborted) await this.#sweep(await this.store(), signal)
    } catch (error) {
      log.error('Deleted messages are still on the disk', error)
    } finally {
      turn.abort()
    }
  }

  async #sweep(store: ImStore, signal: AbortSignal): Promise<void> {
    while (!signal.aborted) {
      const ids = await store.change(findDeleted)
      if (ids.length === 0) return
      for (let start = 0; start < ids.length && !signal.aborted; start += PIECE) {
        const files = await store.change((change) => remove(change, ids.slice(start, start + PIECE)))
        await Promise.all(files.map((path) => this.deleteFile(path)))
        await new Promise((rested) => setTimeout(rested, REST_MS))
      }
    }
  }
}

/**
 * Finds the messages of deleted conversations that are still on the disk, in the order of their ids. Those that are on
 * their way to the peer stay until they have arrived or failed.
 */
async function findDeleted({ stores }: ImTransaction): Promise<number[]> {
  const messages = stores.objectStore('messages')
  const conversations = stores.objectStore('conversations')
  const found: number[][] = []
  for (const { deletedUpTo = 0, ...row } of await conversations.index('deleted').getAll()) {
    const ids = await messages.index('place').getAllKeys(olderThan(row.key, 0))
    const deleted = ids.filter((id) => id <= deletedUpTo)
    if (deleted.length === 0) await conversations.put(row)
    found.push(deleted)
  }
  const onTheirWay = await Promise.all([
    messages.index('unanswered').getAllKeys(),
    messages.index('window').getAllKeys(),
  ])
  const stay = new Set(onTheirWay.flat())
  const ids = found.flat().filter((id) => !stay.has(id))
  return ids.sort((a, b) => a - b)
}

/**
 * Removes messages, whose ids are in order, and gives the files that were never uploaded. Messages that were written one
 * after the other go with one request.
 */
async function remove({ stores }: ImTransaction, ids: number[]): Promise<string[]> {
  const messages = stores.objectStore('messages')
  const starts = ids.filter((id, each) => ids[each - 1] !== id - 1)
  const ends = ids.filter((id, each) => ids[each + 1] !== id + 1)
  const ranges = starts.map((start, each) => IDBKeyRange.bound(start, ends[each]))
  const removed = await Promise.all(ranges.map((range) => messages.getAll(range)))
  await Promise.all(ranges.map((range) => messages.delete(range)))
  return removed.flat().flatMap(({ direction, content }) => {
    // Only the user's own messages name files of this device.
    const isUnsent = direction === 'send' && 'localPath' in content && !content.remoteUrl
    return isUnsent ? [content.localPath] : []
  })
}
