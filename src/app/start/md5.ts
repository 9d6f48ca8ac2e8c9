// This file is fetched only when a device gets its id.
export { md5 } from '@noble/hashes/legacy.js'
