import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { mgf1, OAEP, type PublicKey } from 'micro-rsa-dsa-dh/rsa.js'
import { fromBase64, toBase64 } from './base64'

export type { PublicKey }

// The encryption doesn't use Web Crypto: browsers have it only on https and the own machine, and it is no faster here.
const padding = OAEP(sha256, mgf1(sha256))

export function rsaEncrypt(key: PublicKey, message: Uint8Array): string {
  return toBase64(padding.encrypt(key, message))
}

const INTEGER = 0x02
const BIT_STRING = 0x03
const SEQUENCE = 0x30

/** Reads a public key in PEM form: a sequence of the algorithm and a bit string, which holds the key's two numbers. */
export function readPublicKey(pem: string): PublicKey {
  const der = fromBase64(pem.replace(/-----[^-]+-----|\s/g, ''))
  let at = 0
  const open = (tag: number): number => {
    if (der[at++] !== tag) throw new Error('Not an RSA public key')
    let length = der[at++] ?? 0
    if (length < 0x80) return length
    let bytes = length - 0x80
    for (length = 0; bytes > 0; bytes--) length = length * 256 + (der[at++] ?? 0)
    return length
  }
  const readInteger = () => {
    const end = open(INTEGER) + at
    const value = BigInt(`0x${bytesToHex(der.subarray(at, end))}`)
    at = end
    return value
  }
  open(SEQUENCE)
  const algorithm = open(SEQUENCE)
  at += algorithm
  open(BIT_STRING)
  at++
  open(SEQUENCE)
  return { n: readInteger(), e: readInteger() }
}
