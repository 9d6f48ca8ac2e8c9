import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

const KEY = 'im.knownUser'

/**
 * Remembers the user of the last token, and the token's hash, so that chats can be read before the service has
 * answered.
 */
export class KnownUser {
  constructor(private readonly memory: Pick<Storage, 'getItem' | 'setItem'> | null) {}

  /** The user of this token; null for any token but the last. */
  of(token: string): string | null {
    const [hash, userId] = this.memory?.getItem(KEY)?.split(' ') ?? []
    return userId && hash === hashOf(token) ? userId : null
  }

  remember(token: string, userId: string): void {
    try {
      this.memory?.setItem(KEY, `${hashOf(token)} ${userId}`)
    } catch {
      // The disk is full: the next start has to wait for the service.
    }
  }
}

const hashOf = (token: string) => bytesToHex(sha256(utf8ToBytes(token)))
