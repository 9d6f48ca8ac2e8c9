import { ecb } from '@noble/ciphers/aes.js'
import { fromBase64, toBase64 } from './base64'

const ALPHABET = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz1234567890'

/** The id and the key of one request. The service encrypts its answer with the same key. */
export class CryptoUtils {
  readonly requestId = randomText(32).toUpperCase()
  readonly key = new TextEncoder().encode(randomText(16))

  encryptText(text: string): string {
    return toBase64(ecb(this.key).encrypt(new TextEncoder().encode(text)))
  }

  /** Throws when the text was encrypted with another key. */
  decryptText(text: string): string {
    return new TextDecoder().decode(ecb(this.key).decrypt(fromBase64(text)))
  }
}

function randomText(length: number): string {
  let text = ''
  while (text.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length))) {
      // A byte has five times the alphabet's length of values, and one more. Without the last value each character is
      // equally likely.
      if (byte < 255 && text.length < length) text += ALPHABET[byte % ALPHABET.length]
    }
  }
  return text
}
