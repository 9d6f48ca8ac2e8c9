import type { IDBPTransaction } from 'idb'
import type { ImConversationType } from '../../im'
import type { ImSchema } from './ImStore'
import type { ImStores } from './ImTransaction'
import { type MessageRow, olderThan } from './rows'

type Stores<Mode extends IDBTransactionMode> = IDBPTransaction<ImSchema, ImStores, Mode>

/**
 * Reads the newest messages of a conversation from before a time; 0 starts at the newest. Like all reads, it leaves out
 * what the user has deleted, which is on the disk until `ImSweeper` comes to it.
 */
export async function readMessages<Mode extends IDBTransactionMode>(
  stores: Stores<Mode>,
  key: string,
  before: number,
  count: number,
): Promise<MessageRow[]> {
  const range = olderThan(key, before)
  const messages = stores.objectStore('messages')
  if ((await deletedUpTo(stores, key)) === 0) return messages.index('place').getAll(range, count)
  const ids = (await readIds(stores, key, range)).slice(0, count)
  const rows = await Promise.all(ids.map((id) => messages.get(id)))
  return rows.filter((row) => row !== undefined)
}

/** Reads the ids of a conversation's messages in a range of places. */
export async function readIds<Mode extends IDBTransactionMode>(
  stores: Stores<Mode>,
  key: string,
  range: IDBKeyRange,
): Promise<number[]> {
  const last = await deletedUpTo(stores, key)
  const ids = await stores.objectStore('messages').index('place').getAllKeys(range)
  return ids.filter((id) => id > last)
}

/** Whether the user has deleted the conversation with this message. */
export async function isDeleted<Mode extends IDBTransactionMode>(
  stores: Stores<Mode>,
  { id = 0, place: [key] }: MessageRow,
): Promise<boolean> {
  return id <= (await deletedUpTo(stores, key))
}

async function deletedUpTo<Mode extends IDBTransactionMode>(
  stores: Stores<Mode>,
  key: string,
): Promise<number> {
  return (await stores.objectStore('conversations').get(key))?.deletedUpTo ?? 0
}

/** Adds up the unread messages of all conversations of a type, where the store doesn't have their sum. */
export async function addUpUnread<Mode extends IDBTransactionMode>(
  stores: Stores<Mode>,
  type: ImConversationType,
): Promise<number> {
  const rows = await stores.objectStore('conversations').index('unread').getAll(type)
  return rows.reduce((sum, { unreadCount }) => sum + unreadCount, 0)
}
