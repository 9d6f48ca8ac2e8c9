import { randomUUID } from 'node:crypto'
import { type JsonMap, parseInt } from '~/core/json'
import { SystemChatUpInfo } from '~/im/events/noticeEvents'
import type { ImContent } from '~/platform/im'
import type { Call } from '../../call'
import { perWorld, type UserMessage, type World } from '../../world'

/** The types of messages that are delivered only once the API has accepted them, by the endpoint that does. */
const typeByEndpoint = {
  sendMsg: 'Text',
  sendPic: 'Pic',
  sendVoice: 'Audio',
  sendDice: 'Expression_Animation',
  sendFinger: 'Expression_Animation',
  sendGift: 'Gift',
} as const
export type AcceptedType = (typeof typeByEndpoint)[keyof typeof typeByEndpoint]
const types: ReadonlySet<string> = new Set(Object.values(typeByEndpoint))

const REMEMBERED = 20_000

interface Accepted {
  readonly answer: JsonMap
  readonly type: string | undefined
  readonly to: number
}

/**
 * What the API has answered to each message, by its sender and its id. A message may come long after its answer, since
 * a phone that has lost its line doesn't ask again.
 */
class AcceptedMessages {
  readonly #byId = new Map<string, Accepted>()
  /** Why messages are due whose ids the service can't know, by sender, receiver and type. */
  readonly #due = new Map<string, Set<string>>()

  answerTo(from: number, id: string): JsonMap | undefined {
    return this.#byId.get(`${from} ${id}`)?.answer
  }

  add({ me, path, body }: Call, id: string, answer: JsonMap): void {
    const endpoint = path.slice(path.lastIndexOf('/') + 1)
    const type = typeByEndpoint[endpoint as keyof typeof typeByEndpoint]
    const to = parseInt(body.friendId ?? body.robotId)
    this.#byId.set(`${me.id} ${id}`, { answer, type, to })
    if (this.#byId.size > REMEMBERED) this.#byId.delete(this.#byId.keys().next().value!)
  }

  /** Lets one message come under any id. The same reason, given again before the message has come, brings no second. */
  expect(from: number, to: number, type: AcceptedType, reason: string): void {
    const key = `${from} ${to} ${type}`
    this.#due.set(key, (this.#due.get(key) ?? new Set()).add(reason))
  }

  /** Whether a message that has come may be delivered. */
  lets({ uid, from, to, content }: UserMessage): boolean {
    const type = typeOf(content)
    if (!types.has(type)) return true
    const accepted = this.#byId.get(`${from} ${uid}`)
    if (accepted) return accepted.type === type && accepted.to === to && accepted.answer.resultCode !== 'Only'
    const reasons = this.#due.get(`${from} ${to} ${type}`)
    const [reason] = reasons ?? []
    return reason !== undefined && reasons!.delete(reason)
  }
}

export const acceptedMessages = perWorld(() => new AcceptedMessages())

/** Keeps back what was neither accepted nor paid for. An app can say anything over its connection. */
export function deliverOnlyAccepted(world: World): () => void {
  const accepted = acceptedMessages(world)
  world.mayDeliver = (message) => accepted.lets(message)
  // The service lets the user's app greet somebody, whom it has chosen itself.
  return world.on('eventSent', (to, eventCode, context) => {
    if (eventCode !== 'SystemChatUp') return
    accepted.expect(to, SystemChatUpInfo.read(context).friendUser.userId, 'Text', randomUUID())
  })
}

const ownKinds: Readonly<Record<string, AcceptedType>> = { text: 'Text', image: 'Pic', voice: 'Audio' }

const typeOf = (content: ImContent): string =>
  content.kind === 'custom' ? String(content.fields.type) : (ownKinds[content.kind] ?? '')
