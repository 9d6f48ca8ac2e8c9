import { afterEach, expect, test } from 'vitest'
import { setLogSink } from '~/platform/log'
import { Envelope } from '../../service/envelope'
import { makeSealing, seal } from './envelopeInterceptor'
import type { HttpRequest } from './http'
import { readPublicKey } from './rsa'

const parameters = { s: 'session-one', a: 'R' }
const request = (body: HttpRequest['body']) => ({ path: 'x', headers: {}, body }) as HttpRequest
const service = new Envelope()
const sealing = () => makeSealing(readPublicKey(service.publicKeyPem))

afterEach(() => setLogSink(null))

test('what is sealed, only the service opens', async () => {
  const body = { text: '你好', code: '1234' }
  const { headers, body: sealed } = seal(request(body), parameters, await sealing())
  expect(headers['x-tid']).toMatch(/^A[A-Z0-9]{32}$/)
  const cipher = service.open(headers['x-arg'] as string)
  expect(cipher?.decrypt(headers['x-inf'] as string)).toBe('a=R&s=session-one')
  expect(JSON.parse(cipher?.decrypt(JSON.parse(sealed as string).data) as string)).toEqual(body)
  const again = seal(request(body), parameters, await sealing())
  expect(again.headers['x-tid']).not.toBe(headers['x-tid'])
  expect(again.body).not.toBe(sealed)
})

test('without a key all stays readable, and a form stays as it is', async () => {
  expect(seal(request({ a: 1 }), parameters, null)).toMatchObject({
    headers: { 'x-inf': 'a=R&s=session-one', 'Content-Type': 'application/json' },
    body: '{"a":1}',
  })
  const form = new FormData()
  const { headers, body } = seal(request(form), parameters, await sealing())
  expect(body).toBe(form)
  expect(Object.keys(headers)).toEqual(['x-inf', 'x-tid', 'x-arg'])
})

test('no secret reaches the log', async () => {
  const lines: string[] = []
  setLogSink((_, text) => lines.push(text))
  seal(
    request({ code: '1234', imToken: 'token-one', user: { sessionId: 'session-one' } }),
    parameters,
    await sealing(),
  )
  expect(lines).toEqual([
    '📋 明文 x-inf: a=R&s=*11',
    '📤 明文请求体: {"code":"*4","imToken":"*9","user":{"sessionId":"*11"}}',
  ])
})
