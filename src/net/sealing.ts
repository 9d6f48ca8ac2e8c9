// What it takes to seal a request. It is fetched with the first one, so that nobody waits for it who has not agreed yet.
export { CryptoUtils } from './CryptoUtils'
export { readPublicKey, rsaEncrypt } from './rsa'
