import { md5 as hash } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

// This file is fetched only when a device gets its id.
export const md5 = (text: string): string => bytesToHex(hash(utf8ToBytes(text)))
