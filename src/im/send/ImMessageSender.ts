import { type Json, parseDecimal } from '~/core/json'
import { KeyValueStore, readStoredHeadPic, readStoredNickname, readStoredSex } from '~/core/KeyValueStore'
import { serviceNow } from '~/core/serviceClock'
import { userScope } from '~/core/userScope'
import { withTimeout } from '~/core/withTimeout'
import { IM_OK, type ImContent, type ImMessage } from '~/platform/im'
import { log } from '~/platform/log'
import { imManager } from '../connection/IMManager'
import { COMMON_OBJECT_NAME, PRIVATE_OBJECT_NAME } from '../decode/customMessage'
import { parseImMessage } from '../decode/parseImMessage'
import { eventBus } from '../events/eventBus'
import { storeFailType } from '../localExtra'
import type { ChatCallRecordBean } from '../messageTypes/callRecordMessage'
import { type ContentToSend, messageTypeOf } from '../messageTypes/messageTypes'
import { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import { type ChatMessage, type FailType, newLocalId, withStatus } from '../models/ChatMessage'
import { ChatUser, TotalUserInfo } from '../models/ChatUser'
import { myUserId } from '../userIds'
import { attachPushData, attachUserExtra } from './decorateMessage'

const ANSWER_MS = 5000
/** No answer within the time. */
export const SEND_TIMED_OUT = -2
const NOT_BUILT = -1

interface SendOutcome {
  /** 0 when the messaging service has taken the message. */
  readonly code: number
  /** The message as it now stands; none when it could not be made. */
  readonly message: ChatMessage | null
}

/** The logged-in user as his messages carry him. */
export function getMyUser(): ChatUser {
  return ChatUser.make({
    userId: myUserId() ?? 0,
    nickname: readStoredNickname() ?? '',
    headPic: readStoredHeadPic() ?? '',
    sex: readStoredSex() ?? '',
  })
}

/** Counts the sends of each message, so that a late answer to an earlier one changes nothing. */
const attempts = new Map<string, number>()

/**
 * Sends and inserts the messages of one private conversation. Nothing here throws for the SDK's sake, and
 * what a logout overtakes reaches nobody.
 */
export class ImMessageSender {
  readonly #peer: ChatUser
  readonly #session = userScope.signal

  constructor(
    readonly targetId: string,
    peer: ChatUser = ChatUser.missing,
    /** The logged-in user where more is known of him than this device keeps. */
    private readonly me: ChatUser | null = null,
  ) {
    this.#peer = { ...peer, userId: parseDecimal(targetId) ?? peer.userId }
  }

  /** Both users, as the direction of a message orders them. */
  users(outgoing = true): TotalUserInfo {
    const me = this.me ?? getMyUser()
    return outgoing ? { sender: me, receiver: this.#peer } : { sender: this.#peer, receiver: me }
  }

  /** A message that is ready to be sent; none when the engine is missing or refuses. */
  create<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    business: ChatBusinessInfo | null = null,
  ): ImMessage | null {
    const message = this.#make(contentToSend(type, content))
    if (message) attachUserExtra(message, this.users(), business)
    return message
  }

  /**
   * Sends a message and waits at most 5 s for the answer. One that comes later still turns the message to
   * sent, unless it is being sent again by then: the peer has it.
   */
  async send(message: ImMessage, localId = newLocalId()): Promise<SendOutcome> {
    const engine = imManager.currentEngine
    if (!engine || this.#session.aborted) return { code: NOT_BUILT, message: null }
    attachPushData(message, this.me ?? getMyUser())
    const attempt = (attempts.get(localId) ?? 0) + 1
    attempts.set(localId, attempt)

    type Answer = { code: number; sent: ImMessage }
    const sent = (answer: Answer): ChatMessage => {
      attempts.delete(localId)
      const done = { ...withStatus(parseImMessage(answer.sent), 'sent'), localId, failType: null }
      eventBus.publish('messageSend', done)
      return done
    }
    const late = (answer: Answer) => {
      if (answer.code !== IM_OK || attempts.get(localId) !== attempt || this.#session.aborted) return
      log(`迟到的发送成功: messageId=${answer.sent.id}`)
      void storeFailType(answer.sent, null)
      sent(answer)
    }
    const answer = await withTimeout<Answer>(
      (done) =>
        engine.send(message, {
          saved: (saved) => log(`消息已保存到本地 ${saved.id}`),
          sent: (code, result) => done({ code, sent: result }),
        }),
      ANSWER_MS,
      { code: SEND_TIMED_OUT, sent: message },
      late,
    )
    if (this.#session.aborted) return { code: answer.code, message: null }
    if (answer.code === IM_OK) return { code: IM_OK, message: sent(answer) }
    log(`发送失败: code=${answer.code}`)
    return { code: answer.code, message: { ...withStatus(parseImMessage(answer.sent), 'failed'), localId } }
  }

  /** Creates and sends in one go. */
  async sendByType<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    business: ChatBusinessInfo | null = null,
    localId?: string,
  ): Promise<SendOutcome> {
    const message = this.create(type, content, business)
    return message ? this.send(message, localId) : { code: NOT_BUILT, message: null }
  }

  /** Puts a message into this device's history that nobody else gets. */
  async insertSimulatedMessage<Type extends string>(
    type: Type,
    content: ContentToSend<Type>,
    options: {
      outgoing?: boolean
      sentTime?: number
      business?: Partial<ChatBusinessInfo>
      localId?: string
    } = {},
  ): Promise<ChatMessage | null> {
    const { outgoing = true, sentTime = serviceNow(), localId } = options
    const business = ChatBusinessInfo.make({ ...options.business, simulate: true })
    const users = this.users(outgoing)
    const message = this.#make({
      kind: 'custom',
      objectName: COMMON_OBJECT_NAME,
      fields: {
        type,
        context: contentJson(type, content),
        mUser: TotalUserInfo.write(users),
        business: ChatBusinessInfo.write(business),
        msgId: business.msgId,
      },
    })
    if (!message) return null
    message.senderUserId = String(users.sender.userId)
    message.direction = outgoing ? 'send' : 'receive'
    message.sentStatus = outgoing ? 'sent' : 'read'
    message.receivedStatus = 'read'
    message.sentTime = sentTime
    message.receivedTime = sentTime
    const inserted = await this.#insert(message)
    if (!inserted) return null
    const result = { ...parseImMessage(inserted), ...(localId && { localId }) }
    if (type === 'PhoneRecord' && (content as ChatCallRecordBean).needRefresh)
      await rememberToRefresh(inserted.id)
    eventBus.publish('messageSend', result)
    return result
  }

  /** Keeps a message that was never sent, with the stage at which it failed. */
  insertFailedCopy(message: ImMessage, failType: FailType, localId: string): Promise<ChatMessage | null> {
    return this.#insertOwn(message, failType, localId)
  }

  /** Keeps a message that its sender sees as sent and that the peer never gets. */
  insertLocalOnly(message: ImMessage, localId: string): Promise<ChatMessage | null> {
    return this.#insertOwn(message, null, localId)
  }

  async #insertOwn(
    message: ImMessage,
    failType: FailType | null,
    localId: string,
  ): Promise<ChatMessage | null> {
    const status = failType ? 'failed' : 'sent'
    message.direction = 'send'
    message.sentStatus = status
    message.sentTime ||= serviceNow()
    message.receivedTime ||= message.sentTime
    const inserted = await this.#insert(message)
    if (!inserted) return null
    if (failType) await storeFailType(inserted, failType)
    if (this.#session.aborted) return null
    const result = { ...withStatus(parseImMessage(inserted), status), localId }
    eventBus.publish('messageSend', result)
    return result
  }

  #make(content: ImContent): ImMessage | null {
    return imManager.currentEngine?.createMessage('private', this.targetId, content) ?? null
  }

  /** The stored message; as it was built when the answer is lost, none when it was refused. */
  async #insert(message: ImMessage): Promise<ImMessage | null> {
    const engine = imManager.currentEngine
    if (!engine || this.#session.aborted) return null
    const inserted = await withTimeout<ImMessage | null>(
      (done) => {
        const code = engine.insert(message, (answer, stored) =>
          done(answer === IM_OK ? (stored ?? message) : null),
        )
        if (code === IM_OK) return
        log(`插入模拟消息失败，code=${code}`)
        done(null)
      },
      ANSWER_MS,
      message,
    )
    return this.#session.aborted ? null : inserted
  }
}

/** Texts, pictures and voices travel as the messaging service's own kinds, all else as a custom message. */
function contentToSend(type: string, content: unknown): ImContent {
  const builtIn = messageTypeOf(type)?.toIm?.(content)
  if (builtIn) return builtIn
  const fields = { type, context: JSON.stringify(contentJson(type, content)) }
  return { kind: 'custom', objectName: PRIVATE_OBJECT_NAME, fields }
}

const contentJson = (type: string, content: unknown): Json => {
  const messageType = messageTypeOf(type)
  return messageType ? messageType.write(content) : (content as Json)
}

/** Call records that were written before the call's bill was known. */
async function rememberToRefresh(id: number): Promise<void> {
  if (id < 1) return
  const store = KeyValueStore.current
  const ids = store.read('EXCEPTION_MESSAGE_LIST')
  await store.write('EXCEPTION_MESSAGE_LIST', [...(Array.isArray(ids) ? ids : []), id])
}
