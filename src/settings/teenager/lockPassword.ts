import { scryptAsync } from '@noble/hashes/scrypt.js'
import { bytesToHex, hexToBytes, randomBytes } from '@noble/hashes/utils.js'

/** Makes each try slow, since there are only ten thousand passwords. */
const COST = { N: 2 ** 14, r: 8, p: 1, dkLen: 32 }

/** Gives the text that is stored in place of the password: "salt.hash". */
export async function hashPassword(password: string, salt = randomBytes(16)): Promise<string> {
  return `${bytesToHex(salt)}.${bytesToHex(await scryptAsync(password, salt, COST))}`
}

export async function isPassword(password: string, stored: string): Promise<boolean> {
  const [salt = ''] = stored.split('.')
  return stored !== '' && (await hashPassword(password, hexToBytes(salt))) === stored
}
