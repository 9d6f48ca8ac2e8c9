import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { Box, BoxListener, BoxOptions, BoxValue } from '~/platform/Platform'
import { parseBool, parseBoolOrNull, parseIntOrNull } from './json'

/** Keys of what the user has seen last, which the next start shows at once. */
export const keptSights = [
  'last_people',
  'last_features',
  'last_posts',
  'last_chat_home',
  'last_unread',
  'last_cp_tasks',
  'last_mine',
  'launch_picture',
] as const

/** The keys of one login session; logout removes them together. */
export const sessionKeys = [
  'session_id',
  'user_id',
  'im_token',
  'user_info',
  'nickname',
  'head_pic',
  'sex',
  'birthday',
  'user_type',
  'new_user',
  'reg_complete',
  'timestamp',
  'online_id',
  ...keptSights,
] as const

const BOX = 'user_data'
const SECRET_KEYS = ['session_id', 'im_token', 'user_info', ...keptSights]
/** The login and the lock for children: the app waits for the store when these are in it. */
const VITAL_KEYS = ['session_id', 'teenager_pw']

/**
 * The app's small stored values: login session, device ids, marks of reports that are sent once, what the user has
 * allowed on this device, settings of the service. Reads answer at once. Before the store is open, reads give null and writes are dropped.
 */
export class KeyValueStore {
  static #opening: Promise<KeyValueStore> | null = null
  static #current: KeyValueStore | null = null
  #box: Box | null = null

  /** Opens the store on the first call; later calls give the same store. */
  static instance(): Promise<KeyValueStore> {
    KeyValueStore.#opening ??= KeyValueStore.#open().catch((error) => {
      KeyValueStore.#opening = null
      throw error
    })
    return KeyValueStore.#opening
  }

  static async #open(): Promise<KeyValueStore> {
    const store = KeyValueStore.current
    store.#box = await openOrRecreate(BOX, { secretKeys: SECRET_KEYS, vitalKeys: VITAL_KEYS })
    return store
  }

  /** The store for reads that cannot wait; it is empty until it has been opened. */
  static get current(): KeyValueStore {
    KeyValueStore.#current ??= new KeyValueStore()
    return KeyValueStore.#current
  }

  /** Forgets the open store, as a new start of the app does. */
  static reset(): void {
    KeyValueStore.#opening = null
    KeyValueStore.#current = null
  }

  /** Runs the listener when another window of the browser has written the key. */
  static onWrittenElsewhere(key: string, listener: (value: BoxValue | undefined) => void): void {
    KeyValueStore.followOtherWindows((written, value) => written === key && listener(value))
  }

  static followOtherWindows(listener: BoxListener, signal?: AbortSignal): void {
    platform.boxes.onWrittenElsewhere(BOX, listener, signal)
  }

  get isOpen(): boolean {
    return this.#box !== null
  }

  keys(): string[] {
    return this.#box?.keys() ?? []
  }

  read(key: string): BoxValue | null {
    return this.#box?.get(key) ?? null
  }

  /** Reads a value from the disk, where another window may have written since this one has opened the store. */
  async readAnew(key: string): Promise<BoxValue | null> {
    return (await this.#box?.readAnew(key)) ?? null
  }

  readBool(key: string): boolean | null {
    const value = this.read(key)
    return typeof value === 'number' ? null : parseBoolOrNull(value)
  }

  readString(key: string): string | null {
    const value = this.read(key)
    return value === null ? null : typeof value === 'object' ? JSON.stringify(value) : String(value)
  }

  readInt(key: string): number | null {
    return parseIntOrNull(this.read(key))
  }

  async write(key: string, value: BoxValue): Promise<void> {
    await this.#box?.put(key, value)
  }

  /** Writes all entries in one turn, so that no reader sees half of them. */
  async writeAll(entries: Readonly<Record<string, BoxValue>>): Promise<void> {
    const box = this.#box
    if (box) await Promise.all(Object.entries(entries).map(([key, value]) => box.put(key, value)))
  }

  async remove(key: string): Promise<void> {
    await this.#box?.remove(key)
  }
}

/** Opens a box. One that stays unreadable is deleted and made anew; if that fails too, the call rejects. */
export async function openOrRecreate(name: string, options?: BoxOptions): Promise<Box> {
  const open = () => platform.boxes.open(name, options)
  try {
    return await open().catch(open)
  } catch (error) {
    log.error(`Box ${name} cannot be opened and is made anew`, error)
    await platform.boxes.delete(name)
    return open()
  }
}

// These read the stored login; they give null while nobody is logged in.
export const readStoredSessionId = () => KeyValueStore.current.readString('session_id')
export const readStoredUserId = () => KeyValueStore.current.readInt('user_id')
export const readStoredSex = () => KeyValueStore.current.readString('sex')
export const readStoredHeadPic = () => KeyValueStore.current.readString('head_pic')
export const readStoredNickname = () => KeyValueStore.current.readString('nickname')
export const readStoredImToken = () => KeyValueStore.current.readString('im_token')
export const readStoredRegComplete = () => parseBool(KeyValueStore.current.readString('reg_complete'))

/** Whether the user has accepted the privacy terms. */
export const hasAgreedPrivacy = () => KeyValueStore.current.readBool('has_agreed_privacy') === true

/** Whether a login is stored; `isLoggedInProvider` tells whether somebody is logged in now. */
export function isLoggedIn(store = KeyValueStore.current): boolean {
  const present = Boolean(store.readString('session_id'))
  log(`isLoggedIn: sessionId = ${present ? 'present' : 'none'}, result = ${present}`)
  return present
}
