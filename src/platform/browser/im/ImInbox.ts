import { IM_STORE_FULL, type ImConversationChange, ImError, type ImMessage } from '../../im'
import { log } from '../../log'
import { faultIn } from './faultIn'
import type { WireMessage } from './protocol'

/** The number of messages that are stored in one transaction; more would block the page for too long. */
const BATCH = 150
/** The time of delivering, in ms, after which the page may draw before the next message. */
const SLICE = 8
/** The number of ids that are remembered; the service repeats only recent messages. */
const REMEMBERED = 10_000

interface InboxOptions {
  read(message: WireMessage): ImMessage
  /** Stores the messages that are not in the store yet. */
  store(messages: ImMessage[]): Promise<void>
  /** Called when the phone has no room for a message. */
  full(): void
  /** Takes messages that the app got before the store could take them. */
  storedLate(messages: ImMessage[]): void
  /** Whether the store outlives the page. If it doesn't, the service keeps the messages for the next start. */
  isLasting: boolean
  confirm(uids: string[]): void
  deliver(message: ImMessage, left: number): void
}

/** Stores received messages in batches, and then gives them to the app one by one, each once. */
export class ImInbox {
  readonly #queue: WireMessage[] = []
  /** The messages that the app has got but the store has not, by their ids. */
  readonly #unstored = new Map<string, WireMessage>()
  #running = false
  #stopped = false
  #delivering = Promise.resolve()

  constructor(
    private readonly options: InboxOptions,
    /** The ids of the messages that the app has already got, also from earlier inboxes. */
    private readonly delivered: Set<string>,
  ) {}

  add(messages: WireMessage[]): void {
    this.#queue.push(...messages.filter(isSound))
    if (!this.#running) void this.#run()
  }

  /** Tries anew to store what the store has refused: the user may have made room. */
  storeAgain(): void {
    if (this.#unstored.size > 0) this.add([...this.#unstored.values()])
  }

  /** Gives up what the store has refused of a conversation that the user has deleted: it would bring that back. */
  giveUp({ conversationType, targetId }: ImConversationChange): void {
    const uids = [...this.#unstored.values()]
      .filter((message) => message.conversationType === conversationType && message.targetId === targetId)
      .map(({ uid }) => uid)
    for (const uid of uids) this.#unstored.delete(uid)
    if (uids.length > 0) this.options.confirm(uids)
  }

  /** Drops messages that have not been delivered; the service will send them again. */
  stop(): void {
    this.#stopped = true
    this.#queue.length = 0
  }

  async #run(): Promise<void> {
    this.#running = true
    while (this.#queue.length > 0) {
      const batch = this.#queue.splice(0, BATCH)
      const messages = batch.map((message) => ({
        transient: message.transient,
        message: this.options.read(message),
      }))
      let stored = true
      try {
        await this.options.store(messages.filter(({ transient }) => !transient).map(({ message }) => message))
        const late = messages.filter(({ message }) => this.#unstored.delete(message.uid))
        this.options.storedLate(late.map(({ message }) => message))
      } catch (error) {
        // The app gets the messages all the same. They are not confirmed, so the service sends them again later.
        log.error('Received messages could not be stored', error)
        stored = false
        for (const each of batch) if (!each.transient) this.#unstored.set(each.uid, each)
        if (error instanceof ImError && error.code === IM_STORE_FULL) this.options.full()
      }
      await this.deliver(messages.map(({ message }) => message))
      const kept = batch.filter(({ transient }) => transient || this.options.isLasting)
      if (stored && !this.#stopped) this.options.confirm(kept.map(({ uid }) => uid))
    }
    this.#running = false
  }

  /** Gives the app those messages that it has not got yet, after those that it is being given. */
  deliver(messages: ImMessage[]): Promise<void> {
    this.#delivering = this.#delivering.then(() => this.#deliver(messages))
    return this.#delivering
  }

  async #deliver(messages: ImMessage[]): Promise<void> {
    let started = performance.now()
    for (const [each, message] of messages.entries()) {
      if (this.#stopped) return
      if (this.delivered.has(message.uid)) continue
      this.delivered.add(message.uid)
      if (this.delivered.size > REMEMBERED) this.delivered.delete(this.delivered.values().next().value!)
      try {
        this.options.deliver(message, messages.length - 1 - each + this.#queue.length)
      } catch (error) {
        log.error('A listener failed on a received message', error)
      }
      if (performance.now() - started > SLICE) {
        await nextTask()
        started = performance.now()
      }
    }
  }
}

/** One message that cannot be stored would keep back all others of its batch, at each connection anew. */
function isSound(message: WireMessage): boolean {
  const fault = faultIn(message)
  if (fault) log(`⚠️ A delivered message is left out: ${fault}`)
  return fault === null
}

function nextTask(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 0))
}
