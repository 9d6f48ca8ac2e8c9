import { IM_OK, type ImMessage } from '../../im'
import { log } from '../../log'
import type { ImStore } from './ImStore'
import type { ServiceFrame, WindowFrame } from './protocol'

/** The code of a message that found no connection within the limit. */
export const NOT_CONNECTED = 30001
const CONNECTION_LIMIT = 4_000

interface Waiting {
  readonly message: ImMessage
  readonly answered: Promise<number>
  answer(code: number): void
  /**
   * A timer that runs until the message has been transmitted once. After that only the service knows whether it has the
   * message.
   */
  limit?: ReturnType<typeof setTimeout>
}

/**
 * Sends messages, and waits for the service's answers. A message without an answer is marked in the store: after
 * a lost connection or a restart of the app it is sent again, in the same order.
 */
export class ImOutbox {
  readonly #waiting = new Map<string, Waiting>()
  /** Resolves when the last message has been marked. The next message waits for this, or it could be sent first. */
  #lastStored: Promise<unknown> = Promise.resolve()

  constructor(
    private readonly store: () => Promise<ImStore>,
    private readonly transmit: (frame: WindowFrame) => boolean,
    /** Called for each answer, once it is stored. */
    private readonly settled: (message: ImMessage, code: number) => void,
  ) {}

  /**
   * Sends a message and gives the code of the service's answer. May be called again for the same message while there is
   * no answer.
   */
  async send(message: ImMessage): Promise<number> {
    const stored = this.#lastStored.then(() => this.#mark(message))
    this.#lastStored = stored
    const mayHaveArrived = await stored
    const known = this.#waiting.get(message.uid)
    if (known) {
      this.#sendOut(known)
      return known.answered
    }
    const waiting = this.#add(message)
    if (!this.#sendOut(waiting) && !mayHaveArrived) {
      waiting.limit = setTimeout(() => void this.#settle(waiting, NOT_CONNECTED), CONNECTION_LIMIT)
    }
    return waiting.answered
  }

  /** Finds the messages that an earlier run of the app, or a closed window, has sent without an answer. */
  async recover(): Promise<void> {
    for (const message of await (await this.store()).unanswered()) {
      if (!this.#waiting.has(message.uid)) this.#add(message)
    }
  }

  /** Sends all waiting messages, when there is a connection again. */
  resume(): void {
    const waiting = [...this.#waiting.values()].sort((a, b) => a.message.sentTime - b.message.sentTime)
    for (const each of waiting) this.#sendOut(each)
  }

  answered({ uid, code }: Extract<ServiceFrame, { type: 'sent' }>): void {
    const waiting = this.#waiting.get(uid)
    if (waiting) void this.#settle(waiting, code)
  }

  /** Ends the wait for answers. The marks in the store remain. */
  stop(): void {
    for (const { limit } of this.#waiting.values()) clearTimeout(limit)
    this.#waiting.clear()
  }

  /**
   * Marks a message as unanswered; true when it had the mark already, and so was sent before. If the disk is full, the
   * message is sent all the same.
   */
  async #mark(message: ImMessage): Promise<boolean> {
    try {
      return await (await this.store()).change((store) =>
        store.changeMessage(message.uid, { sentStatus: 'sending' }, true),
      )
    } catch (error) {
      log.error('A message leaves without being stored', error)
      return false
    }
  }

  #add(message: ImMessage): Waiting {
    let answer: Waiting['answer'] = () => {}
    const answered = new Promise<number>((resolve) => {
      answer = resolve
    })
    const waiting: Waiting = { message, answered, answer }
    this.#waiting.set(message.uid, waiting)
    return waiting
  }

  /** Hands a message to the service; false when there is no connection. */
  #sendOut(waiting: Waiting): boolean {
    const { uid, conversationType, targetId, extra, push, content } = waiting.message
    const message = { uid, conversationType, targetId, extra, push, content }
    const isSent = this.transmit({ type: 'send', message })
    if (isSent) clearTimeout(waiting.limit)
    return isSent
  }

  async #settle({ message, limit, answer }: Waiting, code: number): Promise<void> {
    clearTimeout(limit)
    this.#waiting.delete(message.uid)
    try {
      const sentStatus = code === IM_OK ? 'sent' : 'failed'
      await (await this.store()).change((store) => store.changeMessage(message.uid, { sentStatus }, false))
    } catch (error) {
      log.error('What became of a message could not be stored', error)
    }
    this.settled(message, code)
    answer(code)
  }
}
