import { int, json, map, maybe, type RecordOf, record, required, text } from '~/core/record'
import type { CryptoUtils } from './CryptoUtils'

/** The wrapping of every answer. */
export const ResponseEnvelope = record('ResponseEnvelope', {
  /** 200 for a success; any other code is a refusal. */
  code: required(int.strict()),
  data: json(),
  message: maybe(text.strict()),
  errorData: maybe(map.strict()),
})
export type ResponseEnvelope = RecordOf<typeof ResponseEnvelope>

/** Stands for an answer without a body. */
export const emptyAnswer = ResponseEnvelope.make({ code: -2, message: 'no useful data' })

/**
 * Opens an answer. Throws when it cannot be read. `crypto` is the one that has sealed the request; null when nothing is
 * encrypted.
 */
export function decodeResponseEnvelope(body: string, crypto: CryptoUtils | null): ResponseEnvelope {
  if (body === '') return emptyAnswer
  return ResponseEnvelope.read(JSON.parse(crypto ? crypto.decryptText(body) : body))
}
