import { randomBytes } from 'node:crypto'
import type { ServerResponse } from 'node:http'
import { isJsonMap, type JsonMap, parseInt } from '~/core/json'
import { type Refusal, refuse } from './call'
import { RequestCipher } from './envelope'
import { HttpError, send } from './http'

/** What can go wrong with an answer on its way. */
const broken = {
  /** The connection ends without an answer. */
  lost: (response: ServerResponse) => response.destroy(),
  empty: (response: ServerResponse) => send(response, 200, 'text/plain'),
  /** A text that is neither sealed nor JSON. */
  garbage: (response: ServerResponse) => send(response, 200, 'text/plain', '<html>not the service</html>'),
  cut: (response: ServerResponse, text: string) =>
    send(response, 200, 'text/plain', text.slice(0, text.length / 2)),
  /** An answer that is sealed with another request's key. */
  key: (response: ServerResponse, text: string) =>
    send(response, 200, 'text/plain', new RequestCipher(randomBytes(16)).encrypt(text)),
  /** 5 MB of a text that nobody asked for. */
  long: (response: ServerResponse, _text: string, cipher: RequestCipher | null) => {
    const long = JSON.stringify({ code: 200, data: { text: '长'.repeat(1_700_000) } })
    send(response, 200, 'text/plain', cipher?.encrypt(long) ?? long)
  },
  /** The envelope's code is a text. */
  type: (response: ServerResponse, _text: string, cipher: RequestCipher | null) => {
    const wrong = '{"code":"200","data":7}'
    send(response, 200, 'text/plain', cipher?.encrypt(wrong) ?? wrong)
  },
  status: (response: ServerResponse) => send(response, 502, 'text/plain', 'Bad gateway'),
} as const

export type Fault =
  | { code: number; message?: string; errorData?: JsonMap | null; delay?: number }
  | { broken: keyof typeof broken | null; delay?: number }

/** Answers that were ordered for the next calls of an endpoint, and lines that are down. */
export class Faults {
  readonly #next = new Map<string, Fault[]>()
  readonly downLines = new Set<number>()

  /** Lets the next call of the path end with this fault; several faults are taken in turn. */
  next(path: string, fault: Fault) {
    this.#next.set(path, [...(this.#next.get(path) ?? []), fault])
  }

  take(path: string): Fault | null {
    return this.#next.get(path)?.shift() ?? null
  }

  /** The orders by which a tester asks for faults. */
  readonly orders = {
    path: (order: JsonMap) => {
      const { path, code, message, errorData, broken: how = null } = order
      const isKnown = how === null || (typeof how === 'string' && Object.hasOwn(broken, how))
      if (typeof path !== 'string' || !isKnown) {
        const kinds = Object.keys(broken).join(', ')
        throw new HttpError(400, `"path", and "code" or "broken" (${kinds}) are expected`)
      }
      const delay = parseInt(order.delay)
      this.next(
        path,
        typeof code === 'number'
          ? {
              code,
              message: String(message ?? ''),
              errorData: isJsonMap(errorData) ? errorData : null,
              delay,
            }
          : { broken: how as keyof typeof broken | null, delay },
      )
    },

    line: ({ line, up }: JsonMap) => {
      if (line !== 1 && line !== 2) throw new HttpError(400, 'There are the lines 1 and 2')
      if (up === false) this.downLines.add(line)
      else this.downLines.delete(line)
    },
  }

  help(url: string): string {
    return `Any other code, and any failure on the way, for the next call of an endpoint
  curl -d '{"path":"user/app/findNews","code":505,"message":"","errorData":{"content":"你好"}}' ${url}control
  curl -d '{"path":"user/app/findNews","broken":"lost","delay":3000}' ${url}control
      broken: ${Object.keys(broken).join(', ')}; a delay in ms alone makes it slow
      After "lost" a browser asks again by itself, and gets the answer; after "status" it doesn't
  curl -d '{"line":1,"up":false}' ${url}control
      takes down /api/ (line 1) or /line2/api/ (line 2)`
  }
}

export const refusalOf = (fault: Fault | null): Refusal | null =>
  fault && 'code' in fault ? refuse(fault.code, fault.message ?? '', fault.errorData) : null

export function sendBroken(
  fault: Fault | null,
  response: ServerResponse,
  text: string,
  cipher: RequestCipher | null,
): boolean {
  if (!fault || !('broken' in fault) || fault.broken === null) return false
  broken[fault.broken](response, text, cipher)
  return true
}
