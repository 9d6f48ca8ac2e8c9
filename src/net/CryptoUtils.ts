import { ecb } from '@noble/ciphers/aes.js'
import { fromBase64, toBase64 } from './base64'

const ALPHABET = 'ABCDEFGHJKMNPQRSTWXYZabcdefhijkmnprstwxyz1234567890'

/** Id and key of one request; the answer is encrypted with the same key. */
export class CryptoUtils {
  readonly requestId = randomText(32).toUpperCase()
  readonly key = new TextEncoder().encode(randomText(16))

  encryptText(text: string): string {
    return toBase64(ecb(this.key).encrypt(new TextEncoder().encode(text)))
  }

  /** Fails when the text was encrypted with another key. */
  decryptText(text: string): string {
    return new TextDecoder().decode(ecb(this.key).decrypt(fromBase64(text)))
  }
}

function randomText(length: number): string {
  let text = ''
  while (text.length < length) {
    for (const byte of crypto.getRandomValues(new Uint8Array(length))) {
      // 255 is five times the alphabet: without the last value every character is equally likely.
      if (byte < 255 && text.length < length) text += ALPHABET[byte % ALPHABET.length]
    }
  }
  return text
}
