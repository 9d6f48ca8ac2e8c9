import { IM_OK, type ImEngine, type ImMessage } from '../../im'
import { log } from '../../log'
import { ImOutbox } from './ImOutbox'
import type { ImStore } from './ImStore'
import { ImUploads } from './ImUploads'
import type { ServiceFrame, WindowFrame } from './protocol'

export const STORE_FAILED = 33002
const UPLOAD_FAILED = 30010

/** Takes a message through its stages: stored, its file uploaded, sent, and the outcome stored. */
export class ImSender {
  readonly #outbox: ImOutbox
  readonly #uploads: ImUploads

  constructor(
    transmit: (frame: WindowFrame | Blob) => boolean,
    readFile: (path: string) => Promise<Blob | null>,
  ) {
    this.#outbox = new ImOutbox(transmit)
    this.#uploads = new ImUploads(transmit, readFile)
  }

  async send(
    message: ImMessage,
    opening: Promise<ImStore>,
    callbacks: Parameters<ImEngine['send']>[1],
  ): Promise<void> {
    message.sentStatus = 'sending'
    let outcome = { code: STORE_FAILED, time: 0 }
    try {
      const store = await opening
      await store.change<unknown>((change) =>
        message.id ? change.changeMessage(message.id, message) : change.add([message], () => false),
      )
      callbacks.saved(message)
      outcome = await this.#transmit(message)
      message.sentStatus = outcome.code === IM_OK ? 'sent' : 'failed'
      message.sentTime = outcome.time || message.sentTime
      const { id, sentStatus, sentTime, content } = message
      const stored = await store.change((change) =>
        change.changeMessage(id, { sentStatus, sentTime, content }),
      )
      message.sentTime = stored?.sentTime ?? sentTime
    } catch (error) {
      log.error('A sent message could not be stored', error)
      if (outcome.code !== IM_OK) message.sentStatus = 'failed'
    }
    callbacks.sent(outcome.code, message)
  }

  /** A new connection stands. */
  resume(): void {
    // The service forgets half of a file.
    this.#uploads.failAll()
    this.#outbox.repeat()
  }

  /** There will be none: the user has left. */
  giveUp(): void {
    this.#uploads.failAll()
    this.#outbox.failAll()
  }

  answered(frame: ServiceFrame): void {
    if (frame.type === 'sent') this.#outbox.answered(frame)
    else if (frame.type === 'stored') this.#uploads.stored(frame.uid, frame.key)
  }

  async #transmit(message: ImMessage): Promise<{ code: number; time: number }> {
    const { uid, conversationType, targetId, extra, push, content } = message
    try {
      await this.#uploads.complete(uid, content)
    } catch (error) {
      log.error('The file of a message was not sent', error)
      return { code: UPLOAD_FAILED, time: 0 }
    }
    return this.#outbox.send({ uid, conversationType, targetId, extra, push, content })
  }
}
