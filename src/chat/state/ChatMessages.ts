import { imStatus } from '~/core/imStatus'
import { parseDecimal } from '~/core/json'
import { userScope } from '~/core/userScope'
import { WatchedNotifier } from '~/core/WatchedNotifier'
import { AnimEventBean } from '~/gift/giftEvents'
import { imManager } from '~/im/connection/IMManager'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { eventBus } from '~/im/events/eventBus'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { isAiRobotUserId } from '~/im/userIds'
import { markVoiceListened } from '~/im/voiceListened'
import { isOhos } from '~/platform/current'
import { log } from '~/platform/log'
import { checkRedAttention } from '../prompts/checkRedAttention'
import type { Chat } from './Chat'
import { type ChatDetailState, type ChatEffect, emptyChat, HISTORY_PAGE } from './ChatDetailState'
import { EffectQueue } from './EffectQueue'
import { MessageList } from './MessageList'
import { takeOver } from './takeOver'

const READ_DELAY_MS = 100

/** The messages of one private chat: what the store has of them, and what comes and goes while it is open. */
export abstract class ChatMessages extends WatchedNotifier<ChatDetailState> implements Chat {
  readonly effects = new EffectQueue<ChatEffect>()
  readonly targetIdNumber: number
  readonly isAiTarget: boolean
  sender: ImMessageSender

  readonly #list = new MessageList()
  /** Sent time of the oldest message that has been read from the store. */
  #oldestTime = 0
  #isReading = false
  #reading = Promise.resolve()
  #hasNewest = false
  #readTimer: ReturnType<typeof setTimeout> | undefined

  constructor(readonly targetId: string) {
    super(emptyChat, userScope.signal)
    this.targetIdNumber = parseDecimal(targetId) ?? 0
    this.isAiTarget = isAiRobotUserId(targetId)
    this.sender = new ImMessageSender(targetId)
    const options = { signal: this.signal }
    eventBus.subscribe('privateMessage', (message) => this.#receive(message), options)
    eventBus.subscribe('messageSend', (message) => this.#takeSent(message), options)
    // The store opens with the connection: a chat can be open before.
    const stop = imStatus.subscribe((status) => {
      if (status === 'connected') this.keepAliveFor(this.onConnected())
    })
    this.signal.addEventListener('abort', stop, { once: true })
    this.signal.addEventListener('abort', () => clearTimeout(this.#readTimer), { once: true })
  }

  protected async onConnected(): Promise<void> {
    void this.markConversationRead()
    // A read that began without a connection may still fail.
    await this.#reading
    if (!this.#hasNewest) await this.readHistory()
  }

  /** What this device has of the newest messages has been read. */
  protected get hasNewest(): boolean {
    return this.#hasNewest
  }

  /** Reads an older page, unless one is being read or there is none. The view calls it at the oldest end. */
  async loadHistoryMessages(): Promise<void> {
    if (!this.state.hasMore || this.#isReading) return
    this.patch({ isLoadingMore: true })
    try {
      await this.readHistory()
    } finally {
      this.patch({ isLoadingMore: false })
    }
  }

  protected readHistory(): Promise<void> {
    this.#reading = this.#readPage()
    return this.#reading
  }

  async #readPage(): Promise<void> {
    this.#isReading = true
    const before = this.#oldestTime
    const page = await imManager.getHistoryMessages(this.targetId, before)
    this.#isReading = false
    this.signal.throwIfAborted()
    // Without an answer nobody knows whether there is more.
    if (!page) return
    const oldest = page.at(-1)?.sentTime ?? before
    const hasMore = page.length >= HISTORY_PAGE && oldest !== before
    const added = this.#list.addPage(page.map(parseImMessage).reverse(), !this.#hasNewest)
    this.#hasNewest = true
    this.#oldestTime = oldest
    this.patch({ messages: this.#list.all, hasMore })
    if (added === 0 && hasMore) await this.#readPage()
  }

  /** Puts a message into the list: in place of the one with its `localId`, else at the end. */
  upsertMessage(message: ChatMessage): void {
    const old = this.#list.replace(message)
    if (!old) this.#list.append(message)
    this.patch({ messages: this.#list.all })
    // What was kept of an earlier attempt has had its time.
    if (old && old.sdkMessage?.id !== message.sdkMessage?.id) this.#deleteStored(old)
  }

  #deleteStored({ sdkMessage }: ChatMessage): void {
    if (sdkMessage && sdkMessage.id >= 1) void imManager.deleteLocalMessages([sdkMessage.id])
  }

  /** Changes one message, wherever it stands; nothing happens when it is gone. */
  changeMessage(localId: string, change: (message: ChatMessage) => ChatMessage): void {
    const message = this.#list.find(localId)
    if (message) this.upsertMessage(change(message))
  }

  /** The voice message has been played; its mark goes. */
  markListened({ localId }: ChatMessage): void {
    this.changeMessage(localId, (message) => {
      const { sdkMessage } = message
      if (!sdkMessage) return message
      sdkMessage.receivedStatus = 'listened'
      if (isOhos()) void markVoiceListened(sdkMessage.id)
      return { ...message }
    })
  }

  removeAiChatTips(): void {
    if (this.#list.remove(({ type }) => type === 'AIChatTips')) this.patch({ messages: this.#list.all })
  }

  async markConversationRead(): Promise<void> {
    await conversationList().clearUnread(this.targetId)
  }

  #isHere({ sdkMessage }: ChatMessage): boolean {
    return sdkMessage?.targetId === this.targetId || sdkMessage?.senderUserId === this.targetId
  }

  #receive(message: ChatMessage): void {
    if (!this.#isHere(message)) return
    if (this.#list.isKnown(message)) {
      log(`消息重复: ${message.type} ${message.sdkMessage?.id}`)
      return
    }
    this.#add(message)
    this.#markReadSoon()
  }

  /** Own messages that have left, failures that were stored, and notices of this device. */
  #takeSent(message: ChatMessage): void {
    if (!this.#isHere(message)) return
    const shown = this.#list.find(message.localId)
    if (shown) {
      // The copy of a failure that has been made good before the store had it.
      if (shown.status === 'sent' && message.status === 'failed') this.#deleteStored(message)
      else this.upsertMessage(takeOver(shown, message))
      return
    }
    if (this.#list.isKnown(message)) return
    const callId = contentOf(message, 'PhoneRecord')?.callId ?? 0
    if (callId > 0) {
      this.#list.remove((one) => {
        const record = contentOf(one, 'PhoneRecord')
        return record?.callId === callId && record.needRefresh
      })
    }
    this.#add(message)
    if (message.sdkMessage?.receivedStatus === 'unread') this.#markReadSoon()
  }

  #add(message: ChatMessage): void {
    this.#list.append(message)
    this.patch({ messages: this.#list.all })
    checkRedAttention(this, [message])
    const webUrl = contentOf(message, 'Gift')?.specialParams?.webpUrl
    if (webUrl) this.effects.push({ kind: 'giftAnimation', animation: AnimEventBean.make({ webUrl }) })
  }

  #markReadSoon(): void {
    clearTimeout(this.#readTimer)
    this.#readTimer = setTimeout(() => void this.markConversationRead(), READ_DELAY_MS)
  }
}
