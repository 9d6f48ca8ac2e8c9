import { parseJsonMap } from '~/core/json'
import { fetchText } from './fetchText'
import type { PublicKey } from './rsa'
import { TransportError } from './TransportError'

/**
 * The public key with which requests are sealed for the service. The build names the key, or the service publishes it;
 * then it may be another one after the service has restarted.
 */
export class ServiceKey {
  #key: Promise<PublicKey> | null = null

  constructor(private readonly source: { pem: string } | { url: () => string }) {}

  get(): Promise<PublicKey> {
    this.#key ??= this.#read().catch((error) => {
      this.#key = null
      throw error
    })
    return this.#key
  }

  /** Whether the service has another key now than `used`, with which a request was sealed. */
  async hasChanged(used: PublicKey): Promise<boolean> {
    if ('pem' in this.source) return false
    try {
      const held = this.get()
      if ((await held) === used && this.#key === held) this.#key = null
      return (await this.get()).n !== used.n
    } catch {
      return false
    }
  }

  async #read(): Promise<PublicKey> {
    // Code that is lost on the way is a lost connection: whatever has failed is asked for again with the next one.
    const loading = import('./sealing').catch((cause) => {
      throw new TransportError('connectionError', { cause })
    })
    if ('pem' in this.source) return (await loading).readPublicKey(this.source.pem)
    const [{ readPublicKey }, { status, text }] = await Promise.all([
      loading,
      fetchText(this.source.url(), { cache: 'no-store', timeoutMs: 10_000 }),
    ])
    if (status !== 200) throw new TransportError('badResponse', { status })
    try {
      return readPublicKey(String(parseJsonMap(text)?.rsaPublicKey))
    } catch (cause) {
      throw new TransportError('unknown', { cause })
    }
  }
}
