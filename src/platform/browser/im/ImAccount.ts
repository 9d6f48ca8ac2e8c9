import {
  IM_OK,
  IM_STORE_FULL,
  type ImConversationChange,
  ImError,
  type ImMessage,
  type ImMessageChange,
  type ImMessageId,
} from '../../im'
import { log } from '../../log'
import { ImInbox } from './ImInbox'
import { ImOutbox } from './ImOutbox'
import { ImStore } from './ImStore'
import { ImSweeper } from './ImSweeper'
import type { ImTransaction } from './ImTransaction'
import { ImWindows, type WindowNews } from './ImWindows'
import type { WindowFrame, WireMessage } from './protocol'

export interface ImAccountOptions {
  userId: string
  /** The id of this window in the store. */
  windowId: string
  storeName: string
  /** Whether the store outlives the page. */
  isLasting: boolean
  deleteFile?: (path: string) => Promise<void>
  transmit(frame: WindowFrame): boolean
  read(message: WireMessage): ImMessage
  raisesUnread(message: ImMessage): boolean
  deliver(message: ImMessage, left: number): void
  /** Called when the phone has no room for a received message. */
  full(): void
  /**
   * Takes the messages that other windows have inserted and changed, the service's answers to sent messages, and each
   * conversation that was deleted.
   */
  hear(news: WindowNews): void
}

/** One user's part of the engine: the store, the messages that come and are sent, and the other windows. */
export class ImAccount {
  readonly userId: string
  readonly inbox: ImInbox
  readonly outbox: ImOutbox
  readonly #sweeper: ImSweeper
  readonly #windows: ImWindows
  #store: Promise<ImStore> | null = null

  constructor(
    private readonly options: ImAccountOptions,
    /** The ids of the messages that the app has already got, also over earlier connections. */
    delivered: Set<string>,
  ) {
    const { userId, windowId, storeName, isLasting, transmit, read, raisesUnread, deliver, full, hear } =
      options
    this.userId = userId
    this.#windows = new ImWindows(storeName, windowId, {
      hear,
      received: (messages) => void this.inbox.deliver(messages),
      becameFirst: () => void this.recoverUnanswered().then(() => this.outbox.resume()),
      closed: () => void this.store.then((store) => this.#failLeftBehind(store)).catch(() => {}),
    })
    this.#sweeper = new ImSweeper(() => this.store, `${storeName}.sweeper`, options.deleteFile)
    this.inbox = new ImInbox(
      {
        read,
        isLasting,
        full,
        storedLate: (messages) => {
          for (const inserted of messages) {
            hear({ inserted })
            this.#windows.tell({ inserted })
          }
        },
        store: async (messages) => {
          await (await this.store).change((change) => change.add(messages, raisesUnread))
          if (messages.length > 0) this.#windows.tell({ received: messages })
        },
        confirm: (uids) => void transmit({ type: 'got', uids }),
        deliver,
      },
      delivered,
    )
    this.outbox = new ImOutbox(
      () => this.store,
      transmit,
      (message, code) => this.#tellEverywhere(message, code === IM_OK ? 'sent' : 'failed'),
    )
  }

  /** The open store. One that could not be opened is tried again when it is needed next. */
  get store(): Promise<ImStore> {
    this.#store ??= this.#open().catch((error) => {
      this.#store = null
      throw error
    })
    return this.#store
  }

  async #open(): Promise<ImStore> {
    const { storeName, windowId } = this.options
    const store = await ImStore.open(storeName, windowId)
    await this.#failLeftBehind(store)
    this.#sweeper.run()
    return store
  }

  get isFirstWindow(): boolean {
    return this.#windows.isFirst
  }

  /** Finds sent messages that were never answered; `outbox.resume` sends them again. */
  async recoverUnanswered(): Promise<void> {
    await this.outbox.recover().catch((error) => log.error('Unanswered messages could not be read', error))
  }

  async insert(message: ImMessage, isListed = true): Promise<ImMessage> {
    await (await this.store).change((change) => change.add([message], this.options.raisesUnread, isListed))
    this.#windows.tell({ inserted: message })
    return message
  }

  async change(target: ImMessageId, change: ImMessageChange): Promise<void> {
    await (await this.store).change((store) => store.changeMessage(target.uid, change))
    this.#windows.tell({ changed: idOf(target), change })
  }

  async changeConversation(
    conversation: ImConversationChange,
    change: (store: ImTransaction, target: ImConversationChange) => Promise<void>,
  ): Promise<void> {
    await (await this.store).change((store) => change(store, conversation))
    this.#windows.tell({ conversation })
  }

  async removeSilent(conversations: ImConversationChange[], since: number): Promise<string[]> {
    const removed = await (await this.store).change((store) => store.removeSilent(conversations, since))
    for (const conversation of removed) this.#windows.tell({ conversation })
    return removed.map(({ targetId }) => targetId)
  }

  async deleteConversation(conversation: ImConversationChange): Promise<void> {
    const store = await this.store
    const clearedUntil = await store
      .change((change) => change.deleteConversation(conversation))
      .catch((error) => {
        if (!(error instanceof ImError && error.code === IM_STORE_FULL)) throw error
        return store.change((change) => change.eraseConversation(conversation))
      })
    this.inbox.giveUp(conversation)
    const deleted = { conversation: { ...conversation, clearedUntil } }
    this.options.hear(deleted)
    this.#windows.tell(deleted)
    this.#sweeper.run()
  }

  async deleteMessages(uids: string[]): Promise<void> {
    const touched = await (await this.store).change((store) => store.deleteMessages(uids))
    for (const each of touched) this.#windows.tell({ conversation: { ...each, deleted: uids } })
  }

  /** Marks messages as failed that a window was about to send when it was closed. The user can send them again. */
  async #failLeftBehind(store: ImStore): Promise<void> {
    try {
      // The order matters: each window can be seen before it writes anything.
      const sending = await store.sendingWindows()
      const open = await this.#windows.findOpen()
      for (const window of sending) {
        if (open.has(window)) continue
        const left = await store.change((change) => change.failLeftBy(window))
        for (const message of left) this.#tellEverywhere(message, 'failed')
      }
    } catch (error) {
      log.error('What closed windows have left could not be read', error)
    }
  }

  #tellEverywhere(message: ImMessage, sentStatus: 'sent' | 'failed'): void {
    const news = { changed: idOf(message), change: { sentStatus } }
    this.options.hear(news)
    this.#windows.tell(news)
  }

  close(): void {
    this.inbox.stop()
    this.outbox.stop()
    this.#sweeper.stop()
    this.#windows.close()
    this.#store?.then((store) => store.close()).catch(() => {})
  }
}

const idOf = ({ uid, conversationType, targetId }: ImMessageId): ImMessageId => ({
  uid,
  conversationType,
  targetId,
})
