import type { BoxValue } from '../../Platform'
import type { BoxDatabase, StoredValue } from './BoxDatabase'

const KEY = 'secrets'

/**
 * Encrypts secret values with a key that lives in the browser's key store and cannot be exported: a copy of the
 * database is worth nothing elsewhere.
 */
export class Vault {
  private constructor(private readonly key: CryptoKey) {}

  /** Gives the vault to read values; null when nothing has been sealed yet, or nothing can be opened. */
  static async find(database: BoxDatabase): Promise<Vault | null> {
    const known = hasCiphers() ? await database.findKey(KEY) : null
    return known && new Vault(known)
  }

  /** Gives the vault to read and write values; null when the browser has no ciphers. */
  static async open(database: BoxDatabase): Promise<Vault | null> {
    if (!hasCiphers()) return null
    const known = await Vault.find(database)
    if (known) return known
    const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
      'encrypt',
      'decrypt',
    ])
    return new Vault(await database.keyOr(KEY, fresh))
  }

  async seal(box: string, key: string, value: BoxValue): Promise<StoredValue> {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const text = new TextEncoder().encode(JSON.stringify(value))
    return {
      box,
      key,
      sealed: { iv, data: await crypto.subtle.encrypt(cipher(box, key, iv), this.key, text) },
    }
  }

  /** Decrypts a value. Rejects when it was damaged, moved to another name or sealed with a key that is gone. */
  async unseal({ box, key, sealed }: StoredValue): Promise<BoxValue> {
    const plain = await crypto.subtle.decrypt(cipher(box, key, sealed!.iv), this.key, sealed!.data)
    return JSON.parse(new TextDecoder().decode(plain))
  }
}

/** Whether the browser has ciphers, which it hasn't for a page that came over plain http from another machine. */
export function hasCiphers(): boolean {
  return Boolean(globalThis.crypto?.subtle)
}

function cipher(box: string, key: string, iv: Uint8Array<ArrayBuffer>): AesGcmParams {
  return { name: 'AES-GCM', iv, additionalData: new TextEncoder().encode(JSON.stringify([box, key])) }
}
