import { constants, createCipheriv, createDecipheriv, generateKeyPairSync, privateDecrypt } from 'node:crypto'

/**
 * The wrapping of every request and answer. The app draws an AES key for each request, sends it in "x-arg"
 * sealed with the service's RSA key, and encrypts the signed parameters ("x-inf"), the body and the answer with it.
 */
export class Envelope {
  readonly publicKeyPem: string
  readonly #privateKey

  constructor() {
    const pair = generateKeyPairSync('rsa', { modulusLength: 1024 })
    this.publicKeyPem = pair.publicKey.export({ type: 'spki', format: 'pem' }).toString()
    this.#privateKey = pair.privateKey
  }

  /** The cipher of one request; null when "x-arg" was not sealed with this service's key. */
  open(sealedKey: string): RequestCipher | null {
    try {
      const key = privateDecrypt(
        { key: this.#privateKey, padding: constants.RSA_PKCS1_OAEP_PADDING, oaepHash: 'sha256' },
        Buffer.from(sealedKey, 'base64'),
      )
      return key.length === 16 ? new RequestCipher(key) : null
    } catch {
      return null
    }
  }
}

export class RequestCipher {
  constructor(private readonly key: Uint8Array) {}

  encrypt(text: string): string {
    const cipher = createCipheriv('aes-128-ecb', this.key, null)
    return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
  }

  /** Throws when the text was encrypted with another key. */
  decrypt(text: string): string {
    const decipher = createDecipheriv('aes-128-ecb', this.key, null)
    return decipher.update(text, 'base64', 'utf8') + decipher.final('utf8')
  }
}

/** Reads the common parameters from their signed text: `a=R&h=1700000000000&s=…`. */
export function readSignText(text: string): Map<string, string> {
  const parameters = new Map<string, string>()
  for (const item of text.split('&')) {
    const equals = item.indexOf('=')
    if (equals > 0) parameters.set(item.slice(0, equals), decodeURIComponent(item.slice(equals + 1)))
  }
  return parameters
}
