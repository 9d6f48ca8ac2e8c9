import { int, json, map, maybe, type RecordOf, record, required, text } from '~/core/record'
import { NO_DATA } from './ApiError'
import type { CryptoUtils } from './CryptoUtils'

/** What every answer is wrapped in. */
export const ResponseEnvelope = record('ResponseEnvelope', {
  /** 200 is success. */
  code: required(int.strict()),
  data: json(),
  message: maybe(text.strict()),
  errorData: maybe(map.strict()),
})
export type ResponseEnvelope = RecordOf<typeof ResponseEnvelope>

const empty = ResponseEnvelope.make({ code: -2, message: NO_DATA })

/** Fails on a body that cannot be read. `crypto` is the request's own; null when nothing is encrypted. */
export function decodeResponseEnvelope(body: string, crypto: CryptoUtils | null): ResponseEnvelope {
  if (body === '') return empty
  return ResponseEnvelope.read(JSON.parse(crypto ? crypto.decryptText(body) : body))
}
