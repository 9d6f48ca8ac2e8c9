import { randomUUID } from 'node:crypto'
import { PRIVATE_OBJECT_NAME } from '~/im/decode/customMessage'
import {
  isObject,
  NO_SUCH_USER,
  NOT_A_MESSAGE,
  NOT_ALLOWED,
  type OutgoingMessage,
  type WireMessage,
} from '~/platform/browser/im/protocol'
import { IM_OK, IM_PEER_BLOCKED, IM_TOKEN_INVALID } from '~/platform/im'
import { closeLook } from '../people/closeLook'
import { blocks } from '../people/pairs'
import { cityText } from '../people/positions'
import { relations } from '../people/relations'
import type { ImPort, NoticeSender, Past, ServiceSession, World } from '../world'
import type { ImWindow } from './ImWindow'
import { Mailbox } from './Mailbox'
import { readMessage } from './readMessage'

/** The account that server events come from. */
const SYSTEM = 'sd_admin'
/** Events that expire: a call of a minute ago must not ring now, nor a greeting of last year go out. */
const LIVE_EVENTS = /^(?:NetCall|VideoMatch|AnonyVoice|SystemChatUp)/
const LIVE_MS = 30_000
/** How many messages travel in a frame, so that a long absence doesn't come back as one huge text. */
const PAGE = 200
const REMEMBERED = 20_000

/** The messaging service. Knows which windows are open, and keeps each message until a window has confirmed it. */
export class ImService implements ImPort {
  /** The open windows of each user. All windows of a user belong to one login; the next login ends them. */
  readonly #windows = new Map<number, Set<ImWindow>>()
  readonly #mailboxes = new Map<number, Mailbox>()
  /** The senders of messages, by their ids: a repeated message must not be delivered again. */
  readonly #accepted = new Map<string, number>()
  readonly #replacedTokens = new Set<string>()
  /** The messages that leave at the end of this turn, by receiver, so that a burst travels in few frames. */
  readonly #outgoing = new Map<number, WireMessage[]>()
  #lastTime = 0

  constructor(private readonly world: World) {
    world.on('sessionEnded', (session, reason) => this.#end(session, reason === 'replaced'))
  }

  isConnected(userId: number): boolean {
    return this.#windows.has(userId)
  }

  send({ from, to, content, extra, presentCash, ...past }: Parameters<ImPort['send']>[0]): void {
    if (blocks(this.world).between(from, to)) return
    this.#deliver(to, {
      senderUserId: String(from),
      targetId: String(from),
      content: typeof content === 'string' ? { kind: 'text', text: content } : content,
      extra: extra ?? this.#cardOf(from, { to, presentCash }),
      ...past,
    })
  }

  sendCustom({ type, context, ...message }: Parameters<ImPort['sendCustom']>[0]): void {
    const fields = { type, context: typeof context === 'string' ? context : JSON.stringify(context) }
    this.send({ ...message, content: { kind: 'custom', objectName: PRIVATE_OBJECT_NAME, fields } })
  }

  push(userId: number, eventCode: string, context: Record<string, unknown>): void {
    const validMs = LIVE_EVENTS.test(eventCode) ? LIVE_MS : Infinity
    this.#command(userId, 'Event', { eventCode, context }, validMs)
    this.world.tell('eventSent', userId, eventCode, context)
  }

  command(userId: number, msgType: 'Animation' | 'Text', data: unknown): void {
    this.#command(userId, msgType, msgType === 'Text' ? JSON.stringify(data) : data, LIVE_MS)
  }

  notice(userId: number, sender: NoticeSender, context: Record<string, unknown>, past?: Past): void {
    const text = JSON.stringify([commandOf(userId, 'Event', { context })])
    this.#deliver(userId, {
      senderUserId: sender,
      targetId: sender,
      content: { kind: 'text', text },
      ...past,
    })
  }

  /**
   * Takes in a window whose token is good, and gives its session. Tells other windows why they can't stay, and gives
   * null.
   */
  enter(window: ImWindow, token: string): ServiceSession | null {
    const session = this.world.sessionByImToken(token)
    if (!session) {
      if (this.#replacedTokens.has(token)) window.send({ type: 'kicked' })
      else window.send({ type: 'welcome', code: IM_TOKEN_INVALID, userId: '', time: this.world.now() })
      return null
    }
    const { userId } = session
    const windows = this.#windows.get(userId) ?? new Set()
    this.#windows.set(userId, windows.add(window))
    window.onClose(() => {
      windows.delete(window)
      if (windows.size === 0 && this.#windows.get(userId) === windows) this.#windows.delete(userId)
    })
    window.send({ type: 'welcome', code: IM_OK, userId: String(userId), time: this.world.now() })
    this.#flush()
    const waiting = this.#mailbox(userId).waiting(this.world.now())
    sendPages(
      [window],
      waiting.map((message) => ({ ...message, offline: true })),
    )
    return session
  }

  /**
   * Delivers a user's message. A message that is sent again under its id isn't delivered twice, but gets the same
   * answer.
   */
  accept(from: number, value: unknown): { uid: string; code: number } {
    const message = readMessage(value)
    if (!message) return { uid: uidOf(value), code: NOT_A_MESSAGE }
    const { uid } = message
    const sender = this.#accepted.get(uid)
    // An app shows no second message under an id that it knows, but would still tell the user of it.
    if (sender !== undefined) return { uid, code: sender === from ? IM_OK : NOT_A_MESSAGE }
    // The target is the receiver's id, or "key_id" where the messaging service is shared with other apps.
    const to = Number(message.targetId.replace(/^.*_/, ''))
    if (!this.world.person(to)) return { uid, code: NO_SUCH_USER }
    if (blocks(this.world).has(from, to)) return { uid, code: IM_PEER_BLOCKED }
    if (blocks(this.world).has(to, from)) return { uid, code: NOT_ALLOWED }
    const { content } = message
    if (!this.world.mayDeliver({ uid, from, to, content })) return { uid, code: NOT_ALLOWED }
    this.#deliver(to, { ...message, senderUserId: String(from), targetId: String(from) })
    this.#accepted.set(uid, from)
    if (this.#accepted.size > REMEMBERED) this.#accepted.delete(this.#accepted.keys().next().value!)
    this.world.tell('messageSent', { from, to, content })
    return { uid, code: IM_OK }
  }

  confirm(userId: number, uids: unknown): void {
    if (Array.isArray(uids)) for (const uid of uids) this.#mailbox(userId).confirm(uid)
  }

  /** Ends the connections of windows that have fallen silent. */
  checkWindows(): void {
    for (const windows of this.#windows.values()) for (const window of windows) window.check()
  }

  #command(userId: number, msgType: string, data: unknown, validMs: number): void {
    const fields = { data: [commandOf(userId, msgType, data)] }
    const content = { kind: 'custom', objectName: 'VT:NetCall', fields } as const
    this.#deliver(userId, { senderUserId: SYSTEM, targetId: SYSTEM, content, transient: true }, validMs)
  }

  #deliver(
    to: number,
    {
      sentAt,
      ...message
    }: Partial<OutgoingMessage> &
      Pick<WireMessage, 'senderUserId' | 'targetId' | 'content'> & { transient?: boolean } & Past,
    validMs = Infinity,
  ): number {
    // Each time is higher than the last, so that all windows show the messages in one order.
    if (sentAt === undefined) this.#lastTime = Math.max(this.world.now(), this.#lastTime + 1)
    const whole: WireMessage = {
      uid: randomUUID(),
      conversationType: 'private',
      extra: '',
      push: null,
      transient: false,
      ...message,
      sentTime: sentAt ?? this.#lastTime,
      offline: false,
    }
    // Nobody can log in as a person who lives in the service, so nobody would fetch the message.
    const receiver = this.world.person(to)
    if (!receiver || receiver.phone === null) return whole.sentTime
    this.#mailbox(to).keep(whole, whole.sentTime + validMs)
    if (!this.isConnected(to)) return whole.sentTime
    const turn = this.#outgoing.get(to)
    if (turn) turn.push(whole)
    else this.#outgoing.set(to, [whole])
    if (this.#outgoing.size === 1 && !turn) setImmediate(() => this.#flush())
    return whole.sentTime
  }

  #flush(): void {
    for (const [userId, messages] of this.#outgoing) sendPages(this.#windows.get(userId) ?? [], messages)
    this.#outgoing.clear()
  }

  #end({ userId, imToken }: ServiceSession, replaced: boolean): void {
    if (replaced) {
      this.#replacedTokens.add(imToken)
      if (this.#replacedTokens.size > REMEMBERED) {
        this.#replacedTokens.delete(this.#replacedTokens.values().next().value!)
      }
    }
    const windows = this.#windows.get(userId) ?? []
    this.#windows.delete(userId)
    for (const window of windows) {
      if (replaced) window.send({ type: 'kicked' })
      window.close()
    }
  }

  #mailbox(userId: number): Mailbox {
    const mailbox = this.#mailboxes.get(userId) ?? new Mailbox()
    this.#mailboxes.set(userId, mailbox)
    return mailbox
  }

  /**
   * What a receiver needs to know of the sender, as JSON. Names and portraits travel with the messages, so that the
   * receiver needn't ask for them.
   */
  #cardOf(userId: number, { to, presentCash = '' }: { to: number; presentCash?: string }): string {
    const person = this.world.person(userId)
    const receiver = this.world.person(to)
    if (!person || !receiver) return ''
    const { nickname, headPic, sex } = person
    const { level } = relations(this.world).between(userId, to)
    const targetUserObj = { userId: to, sex: receiver.sex, intimateLevel: level, presentCash }
    const city = cityText(receiver, person)
    const extraAttribute = { chatBubble: closeLook(level).msgStyle ?? null }
    return JSON.stringify({
      ...{ userId, imUserId: String(userId), nickname, headPic, sex, city },
      ...{ targetUserObj, extraAttribute },
    })
  }
}

function commandOf(userId: number, msgType: string, data: unknown) {
  return { msgId: randomUUID(), msgType, targetType: '', data, userIds: [userId] }
}

function sendPages(windows: Iterable<ImWindow>, messages: WireMessage[]): void {
  for (let start = 0; start < messages.length; start += PAGE) {
    const frame = { type: 'messages', messages: messages.slice(start, start + PAGE) } as const
    for (const window of windows) window.send(frame)
  }
}

function uidOf(value: unknown): string {
  return isObject(value) && typeof value.uid === 'string' ? value.uid : ''
}
