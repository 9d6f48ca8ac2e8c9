import { IM_OK } from '../../im'
import type { ServiceFrame, WindowFrame } from './protocol'

type Sent = Extract<ServiceFrame, { type: 'sent' }>
type Send = Extract<WindowFrame, { type: 'send' }>

/** No connection, and none came in time. */
export const NOT_CONNECTED = 30001
const CONNECTION_LIMIT = 4_000

interface Waiting {
  frame: Send
  answer(result: { code: number; time: number }): void
  /** Runs while the service cannot have the message yet: after that only it can tell what became of it. */
  limit: ReturnType<typeof setTimeout> | undefined
}

/** Messages on their way. What has no answer when a connection breaks is repeated over the next one. */
export class ImOutbox {
  readonly #waiting = new Map<string, Waiting>()

  constructor(private readonly transmit: (frame: WindowFrame) => boolean) {}

  send(message: Send['message']): Promise<{ code: number; time: number }> {
    return new Promise((answer) => {
      const waiting: Waiting = { frame: { type: 'send', message }, answer, limit: undefined }
      this.#waiting.get(message.uid)?.answer({ code: NOT_CONNECTED, time: 0 })
      this.#waiting.set(message.uid, waiting)
      if (!this.transmit(waiting.frame)) {
        waiting.limit = setTimeout(() => this.#end(message.uid, NOT_CONNECTED), CONNECTION_LIMIT)
      }
    })
  }

  repeat(): void {
    for (const waiting of this.#waiting.values()) {
      if (this.transmit(waiting.frame)) clearTimeout(waiting.limit)
    }
  }

  answered({ uid, code, time }: Sent): void {
    this.#end(uid, code, time)
  }

  failAll(): void {
    for (const uid of [...this.#waiting.keys()]) this.#end(uid, NOT_CONNECTED)
  }

  #end(uid: string, code: number, time = 0): void {
    const waiting = this.#waiting.get(uid)
    if (!waiting) return
    clearTimeout(waiting.limit)
    this.#waiting.delete(uid)
    waiting.answer({ code, time: code === IM_OK ? time : 0 })
  }
}
