import { generateKeyPairSync } from 'node:crypto'
import { makeSealing, seal } from '~/net/envelopeInterceptor'
import type { HttpRequest } from '~/net/http'
import { readPublicKey } from '~/net/rsa'
import type { Figure } from './tools/Figure'

const ROUNDS = 400

/** Measures how long sealing a request of 2 KB and opening an answer of the same size take. */
export async function run(): Promise<Figure[]> {
  const pem = generateKeyPairSync('rsa', { modulusLength: 1024 }).publicKey.export({
    type: 'spki',
    format: 'pem',
  })
  const key = readPublicKey(String(pem))
  const parameters = { t: 'A', s: 'x'.repeat(32), h: String(Date.now()), u: 'Mozilla%2F5.0%20(Linux)' }
  const body = { text: 'x'.repeat(2000) }
  const request = { path: 'bench', headers: {}, body } as Partial<HttpRequest> as HttpRequest
  const answer = JSON.stringify({ code: 200, data: body })

  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now()
    const sealing = await makeSealing(key)
    seal(request, parameters, sealing)
    const sealed = performance.now()
    const { crypto } = sealing
    const sealedAnswer = crypto.encryptText(answer)
    const opening = performance.now()
    JSON.parse(crypto.decryptText(sealedAnswer))
    times.push(sealed - start + performance.now() - opening)
  }
  times.sort((a, b) => a - b)
  return [{ name: 'Seal and open a request of 2 KB', value: times[ROUNDS / 2] ?? 0, unit: 'ms', limit: 1 }]
}
