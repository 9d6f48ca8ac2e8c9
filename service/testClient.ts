import { constants, createPublicKey, publicEncrypt, randomBytes, randomUUID } from 'node:crypto'
import type { JsonMap } from '~/core/json'
import { RequestCipher } from './envelope'

export interface Answer {
  code: number
  data: any
  message: string | null
  errorData: JsonMap | null
}

/** Makes a client that calls the service as the app does, with everything sealed. */
export async function sealedClient(url: string) {
  const { rsaPublicKey } = (await (await fetch(`${url}config.json`)).json()) as { rsaPublicKey: string }
  const key = createPublicKey(rsaPublicKey)
  return {
    sessionId: '',
    async call(path: string, body: JsonMap = {}): Promise<Answer> {
      return this.request(path, body)()
    },
    /**
     * Makes a sealed request. Each call of the result sends the very same request, as a browser repeats one by itself.
     */
    request(path: string, body: JsonMap = {}): () => Promise<Answer> {
      const aesKey = randomBytes(16)
      const cipher = new RequestCipher(aesKey)
      const sealedKey = publicEncrypt(
        { key, padding: constants.RSA_PKCS1_OAEP_PADDING, oaepHash: 'sha256' },
        aesKey,
      )
      const request = {
        method: 'POST',
        headers: {
          'content-type': 'application/json',
          'x-tid': `A${randomUUID()}`,
          'x-arg': sealedKey.toString('base64'),
          'x-inf': cipher.encrypt(`a=R&s=${encodeURIComponent(this.sessionId)}&t=A`),
        },
        body: JSON.stringify({ data: cipher.encrypt(JSON.stringify(body)) }),
      }
      return async () => {
        const response = await fetch(`${url}api/${path}`, request)
        return JSON.parse(cipher.decrypt(await response.text()))
      }
    },
    async login(mobile: string): Promise<Answer> {
      const answer = await this.call('user/acct/login/mobile', { mobile, code: '1234' })
      if (answer.code === 200) this.sessionId = answer.data.sessionId
      return answer
    },
  }
}
