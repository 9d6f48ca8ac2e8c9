import { isForeground } from '~/core/appState'
import { imStatus } from '~/core/imStatus'
import { parseDecimal } from '~/core/json'
import { isAheadOfService, serviceNow } from '~/core/serviceClock'
import { sleep } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { WatchedNotifier } from '~/core/WatchedNotifier'
import { AnimEventBean } from '~/gift/giftEvents'
import { changeMessage } from '~/im/changeMessage'
import { imManager } from '~/im/connection/IMManager'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { eventBus } from '~/im/events/eventBus'
import { failTypeOf } from '~/im/localExtra'
import { type ChatMessage, contentOf } from '~/im/models/ChatMessage'
import { ImMessageSender } from '~/im/send/ImMessageSender'
import { isAiRobotUserId } from '~/im/userIds'
import type { ImConversationChange, ImMessageChange, ImMessageId } from '~/platform/im'
import { withChange } from '~/platform/imMessages'
import { log } from '~/platform/log'
import { checkRedAttention } from '../prompts/checkRedAttention'
import type { Chat } from './Chat'
import { type ChatDetailState, type ChatEffect, emptyChat, HISTORY_PAGE } from './ChatDetailState'
import { EffectQueue } from './EffectQueue'
import { MessageList } from './MessageList'
import { sentTimeOf } from './messageRules'

const READ_DELAY_MS = 100
/** The pause after which messages that can't be read yet are asked for again. */
const AGAIN_MS = 1000

/** The messages of one private chat: those in the store, and those that arrive or are sent while the chat is open. */
export abstract class ChatMessages extends WatchedNotifier<ChatDetailState> implements Chat {
  readonly effects = new EffectQueue<ChatEffect>()
  readonly targetIdNumber: number
  readonly isAiTarget: boolean
  sender: ImMessageSender

  readonly #list = new MessageList()
  /** The time of the oldest message that has been read from the store. */
  #oldestTime = 0
  #isReading = false
  #reading = Promise.resolve()
  #hasNewest = false
  #readTimer: ReturnType<typeof setTimeout> | undefined
  /** The number of pages of this chat that no other page covers. */
  #pagesInSight = 0

  constructor(readonly targetId: string) {
    super(emptyChat, userScope.signal)
    this.targetIdNumber = parseDecimal(targetId) ?? 0
    this.isAiTarget = isAiRobotUserId(targetId)
    this.sender = new ImMessageSender(targetId)
  }

  protected begin(): void {
    const options = { signal: this.signal }
    eventBus.subscribe('privateMessage', (message) => this.#receive(message), options)
    eventBus.subscribe('messageSend', (message) => this.#takeOwn(message), options)
    eventBus.subscribe('messageChanged', ({ target, change }) => this.#change(target, change), options)
    eventBus.subscribe('conversationChanged', (change) => this.#drop(change), options)
    // The store may open only with the connection, later than the chat.
    imStatus.subscribe((status) => {
      if (status === 'connected') this.keepAliveFor(this.onConnected())
    }, options)
    isForeground.subscribe(() => this.#markRead(), options)
    this.signal.addEventListener('abort', () => clearTimeout(this.#readTimer), { once: true })
  }

  protected async onConnected(): Promise<void> {
    this.#markRead()
    // A read that began without a connection may still fail.
    await this.#reading
    if (!this.#hasNewest) await this.readHistory()
  }

  /** Whether the newest messages on this device have been read. */
  protected get hasNewest(): boolean {
    return this.#hasNewest
  }

  /**
   * Reads an older page, unless a page is being read or there is none. The view calls this at the oldest end. Before a
   * first connection there may be nothing to read from; the chat then goes on loading until there is.
   */
  async loadHistoryMessages(): Promise<void> {
    if (!this.state.hasMore || this.#isReading) return
    this.patch({ isLoadingMore: true })
    try {
      await this.readHistory()
      while (!this.#hasNewest) {
        await sleep(AGAIN_MS, this.signal)
        await this.readHistory()
      }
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
    // After a failure `hasMore` stays, since nobody knows whether there is more.
    if (!page) return
    const oldest = page.at(-1)?.sentTime ?? before
    const hasMore = page.length >= HISTORY_PAGE && oldest !== before
    const added = this.#list.add(page.map(parseImMessage))
    const isFirst = !this.#hasNewest
    this.#hasNewest = true
    this.#oldestTime = oldest
    this.patch({ messages: this.#list.all, hasMore })
    if (isFirst) this.#markRead()
    if (added === 0 && hasMore) await this.#readPage()
  }

  protected find(localId: string): ChatMessage | null {
    return this.#list.find(localId)
  }

  /** The time of a message that is written now: later than all others in the chat, but for impossible times. */
  protected timeForNew(): number {
    const newest = this.#list.all.findLast((message) => !isAheadOfService(sentTimeOf(message)))
    return Math.max(serviceNow(), newest ? sentTimeOf(newest) + 1 : 0)
  }

  /**
   * Gives new times to the user's messages that were written by a clock far ahead, before the service had told the time.
   */
  correctTimes(): void {
    for (const message of this.#list.all) {
      const isOwn = message.sdkMessage.direction === 'send'
      if (isOwn && isAheadOfService(sentTimeOf(message)))
        changeMessage(message, { sentTime: this.timeForNew() })
    }
  }

  #change({ uid }: ImMessageId, change: ImMessageChange): void {
    const message = this.#list.find(uid)
    if (!message) return
    const changed = parseImMessage(withChange(message.sdkMessage, change))
    this.#list.replace(changed)
    this.patch({ messages: this.#list.all })
    if (isUnpaid(message) && !isUnpaid(changed)) this.#playGift(changed)
  }

  /** Removes messages that were deleted with the whole chat, or in another window. */
  #drop({ targetId, deleted = [], clearedUntil = 0 }: ImConversationChange): void {
    if (targetId !== this.targetId) return
    const isGone = ({ sdkMessage: { uid, sentTime } }: ChatMessage) =>
      sentTime <= clearedUntil || deleted.includes(uid)
    if (this.#list.remove(isGone)) this.patch({ messages: this.#list.all })
  }

  removeAiChatTips(answer: ChatMessage): void {
    const before = this.#list.all.filter((message) => sentTimeOf(message) < sentTimeOf(answer))
    const tips = before.filter(({ type }) => type === 'AIChatTips')
    if (!this.#list.remove((message) => tips.includes(message))) return
    this.patch({ messages: this.#list.all })
    void imManager.deleteLocalMessages(tips.map(({ sdkMessage }) => sdkMessage.uid))
  }

  /** Notes that a page shows the chat, and that no other page covers it, until the returned function is called. */
  comeIntoSight(): () => void {
    this.#pagesInSight++
    this.#markRead()
    return () => {
      this.#pagesInSight--
    }
  }

  /** Marks the chat as read, but only while the user can see its messages. */
  #markRead(): void {
    if (this.#hasNewest && this.#pagesInSight > 0 && isForeground.state)
      void conversationList().clearUnread(this.targetId)
  }

  #isHere({ sdkMessage }: ChatMessage): boolean {
    return sdkMessage.targetId === this.targetId || sdkMessage.senderUserId === this.targetId
  }

  #receive(message: ChatMessage): void {
    if (!this.#isHere(message)) return
    if (this.add(message)) this.#markReadSoon()
    else log(`消息重复: ${message.type} ${message.localId}`)
  }

  /**
   * Takes messages that another window has written, and notices of this device. The chat's own messages are in the list
   * already, and so are those for which the phone had no room when they came; only now they count as unread.
   */
  #takeOwn(message: ChatMessage): void {
    if (!this.#isHere(message)) return
    if (message.sdkMessage.receivedStatus === 'unread') this.#markReadSoon()
    if (this.#list.find(message.localId)) return
    const callId = contentOf(message, 'PhoneRecord')?.callId ?? 0
    if (callId > 0) {
      this.#list.remove((one) => {
        const record = contentOf(one, 'PhoneRecord')
        return record?.callId === callId && record.needRefresh
      })
    }
    this.add(message)
  }

  /** Adds a message; false when it is in the list already. */
  protected add(message: ChatMessage): boolean {
    if (this.#list.add([message]) === 0) return false
    this.patch({ messages: this.#list.all })
    checkRedAttention(this, [message])
    if (!isUnpaid(message)) this.#playGift(message)
    return true
  }

  #playGift(message: ChatMessage): void {
    const webUrl = contentOf(message, 'Gift')?.specialParams?.webpUrl
    if (!webUrl) return
    const isPeers = message.sdkMessage.direction === 'receive'
    this.effects.pushNow({ kind: 'giftAnimation', animation: AnimEventBean.make({ webUrl }), isPeers })
  }

  #markReadSoon(): void {
    clearTimeout(this.#readTimer)
    this.#readTimer = setTimeout(() => this.#markRead(), READ_DELAY_MS)
  }
}

/** Whether the service has not accepted the message yet. */
const isUnpaid = ({ sdkMessage }: ChatMessage): boolean => failTypeOf(sdkMessage) === 'WEB'
