import { type Json, parseDecimal } from '~/core/json'
import { serviceNow } from '~/core/serviceClock'
import { sleep, withLimit } from '~/core/signals'
import { userScope } from '~/core/userScope'
import type { ImContent, ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import { dropSentText } from '../conversations/drafts'
import { COMMON_OBJECT_NAME, PRIVATE_OBJECT_NAME } from '../decode/customMessage'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import type { ChatCallRecordBean } from '../messageTypes/callRecordMessage'
import { type ContentToSend, messageTypeOf } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import type { ChatMessage } from '../models/ChatMessage'
import { ChatUser, getMyUser, myBubbles, TotalUserInfo } from '../models/ChatUser'
import { recordsWithoutBill } from '../recordsWithoutBill'
import { pushFor, userExtra } from './decorateMessage'
import { insertSurely } from './insertSurely'
import { takeTurn } from './takeTurn'

const ANSWER_MS = 10_000
const PAUSE_MS = 1000
/** The code for a message that was not sent because messaging is not open, or has ended. */
export const NOT_OPEN = -1

/**
 * Writes, stores and sends messages to one person. A failure of the messaging engine gives a code, never an exception.
 * After a logout nothing is sent or told any more.
 */
export class ImMessageSender {
  readonly #peer: ChatUser
  readonly #session = userScope.signal

  constructor(
    readonly targetId: string,
    peer: ChatUser = ChatUser.missing,
    /** The logged-in user, when the caller knows more of them than this device keeps. */
    private readonly me: ChatUser | null = null,
  ) {
    this.#peer = { ...peer, userId: parseDecimal(targetId) ?? peer.userId }
  }

  /** The sender and the receiver of a message, by its direction. */
  users(outgoing = true): TotalUserInfo {
    const me = this.me ?? { ...getMyUser(), msgStyle: myBubbles().get(this.targetId) ?? null }
    return outgoing ? { sender: me, receiver: this.#peer } : { sender: this.#peer, receiver: me }
  }

  /** The text that travels beside the content: both users, and the details that the service has added. */
  extra(business: ChatBusinessInfo | null): string {
    return userExtra(this.users(), business)
  }

  /** Makes a message to send; null while messaging is not open, or when the engine cannot make it. */
  create<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    business: ChatBusinessInfo | null = null,
  ): ImMessage | null {
    const message = this.#make(contentToSend(type, content))
    const push = message && pushFor(message, this.users().sender)
    return message && { ...message, extra: this.extra(business), push, sentTime: serviceNow() }
  }

  /** Stores a message and tells the lists. If the disk is full, the message is shown until the app is closed. */
  async insert(
    message: ImMessage,
    store = (message: ImMessage) => imManager.insertMessage(message),
  ): Promise<ChatMessage> {
    const stored = await store(message)
    const inserted = parseImMessage(stored ?? message)
    if (this.#session.aborted) return inserted
    if (stored) dropSentText(stored)
    eventBus.publish('messageSend', inserted)
    return inserted
  }

  /**
   * Sends a stored message and gives the code of the answer, 0 when the service has taken it. Without an answer the
   * message is sent again: the service takes each message once.
   */
  async send(message: ImMessage): Promise<number> {
    for (;;) {
      const engine = imManager.currentEngine
      if (!engine || this.#session.aborted) return NOT_OPEN
      const code = await withLimit(ANSWER_MS, this.#session, () => engine.send(message)).catch(() => null)
      if (code !== null) return code
      log(`消息发送未得到答复: uid=${message.uid}`)
      await sleep(PAUSE_MS)
    }
  }

  /**
   * Writes, stores and sends a message; gives the code of the answer. Repeated with the same `uid`, it arrives once.
   */
  async sendByType<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    { business = null, uid }: { business?: ChatBusinessInfo | null; uid?: string } = {},
  ): Promise<number> {
    const message = this.create(type, content, business)
    if (!message) return NOT_OPEN
    if (uid) message.uid = uid
    return this.insertAndSend(message)
  }

  /** Stores a message and sends it in its turn; gives the code of the answer. */
  async insertAndSend(message: ImMessage): Promise<number> {
    const turn = takeTurn(this.targetId)
    try {
      // The lists must have the message before its state changes.
      await Promise.all([this.insert(message), turn.starts])
      return this.send(message)
    } finally {
      turn.end()
    }
  }

  /** Adds a message to the history on this device alone. */
  async insertSimulatedMessage<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    { outgoing = true, sentTime = serviceNow() }: { outgoing?: boolean; sentTime?: number } = {},
  ): Promise<ChatMessage | null> {
    const users = this.users(outgoing)
    const message = this.#make({
      kind: 'custom',
      objectName: COMMON_OBJECT_NAME,
      fields: {
        type,
        context: contentJson(type, content),
        mUser: TotalUserInfo.write(users),
        business: ChatBusinessInfo.write(ChatBusinessInfo.make({ simulate: true })),
        msgId: '',
      },
    })
    if (!message) return null
    const isWithoutBill = type === 'PhoneRecord' && (content as ChatCallRecordBean).needRefresh
    const whole: ImMessage = {
      ...message,
      senderUserId: String(users.sender.userId),
      direction: outgoing ? 'send' : 'receive',
      sentStatus: outgoing ? 'sent' : 'read',
      receivedStatus: 'read',
      sentTime,
      receivedTime: sentTime,
    }
    const [inserted] = await Promise.all([
      this.insert(whole, insertSurely),
      isWithoutBill && recordsWithoutBill.add(message.uid),
    ])
    return inserted
  }

  #make(content: ImContent): ImMessage | null {
    return imManager.currentEngine?.createMessage('private', this.targetId, content) ?? null
  }
}

/**
 * Makes the content that travels: the messaging service's own forms for texts, pictures and voices, a custom message
 * for everything else.
 */
export function contentToSend(type: string, content: unknown): ImContent {
  const own = messageTypeOf(type)?.toIm?.(content)
  if (own) return own
  const fields = { type, context: JSON.stringify(contentJson(type, content)) }
  return { kind: 'custom', objectName: PRIVATE_OBJECT_NAME, fields }
}

const contentJson = (type: string, content: unknown): Json => {
  const messageType = messageTypeOf(type)
  return messageType ? messageType.write(content) : (content as Json)
}
