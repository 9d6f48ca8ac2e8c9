// The code that seals requests. It is loaded with the first request, so that users who have not agreed yet don't wait
// for it.
export { CryptoUtils } from './CryptoUtils'
export { readPublicKey, rsaEncrypt } from './rsa'
