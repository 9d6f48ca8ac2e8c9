import { type JsonMap, parseInt } from '~/core/json'
import { SystemChatUpInfo } from '~/im/events/noticeEvents'
import type { ImContent } from '~/platform/im'
import type { Call } from '../../call'
import { perWorld, type UserMessage, type World } from '../../world'
import { deletions } from '../account/deletions'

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
  /** The words that the receiver may read, or the key of the file. */
  readonly said: string
}

/**
 * What the API has answered to each message, by its sender and its id. A message may come long after its answer, since
 * a phone that has lost its line doesn't ask again.
 */
class AcceptedMessages {
  readonly #byId = new Map<string, Accepted>()
  /** What messages say that are due, though the service can't know their ids, by sender, receiver and type. */
  readonly #due = new Map<string, Set<string>>()

  constructor(private readonly world: World) {}

  answerTo(from: number, id: string): JsonMap | undefined {
    return this.#byId.get(`${from} ${id}`)?.answer
  }

  add({ me, path, body }: Call, id: string, answer: JsonMap): void {
    const endpoint = path.slice(path.lastIndexOf('/') + 1)
    const type = typeByEndpoint[endpoint as keyof typeof typeByEndpoint]
    const to = parseInt(body.friendId ?? body.robotId)
    const said = String(answer.newContent || (body.filePath ?? body.content))
    this.#byId.set(`${me.id} ${id}`, { answer, type, to, said })
    if (this.#byId.size > REMEMBERED) this.#byId.delete(this.#byId.keys().next().value!)
  }

  /** Lets one message come under any id. The same words, given again before the message has come, bring no second. */
  expect(from: number, to: number, type: AcceptedType, said: string): void {
    const key = `${from} ${to} ${type}`
    this.#due.set(key, (this.#due.get(key) ?? new Set()).add(said))
  }

  /** Whether a message that has come may be delivered. */
  lets({ uid, from, to, content }: UserMessage): boolean {
    const type = typeOf(content)
    // The API hasn't been asked whether these may reach anybody.
    if (!types.has(type)) return !deletions(this.world).has(to)
    const said = saidIn(content)
    const accepted = this.#byId.get(`${from} ${uid}`)
    if (!accepted) return said !== null && this.#due.get(`${from} ${to} ${type}`)?.delete(said) === true
    if (accepted.type !== type || accepted.to !== to || accepted.answer.resultCode === 'Only') return false
    return accepted.said === said || !ownTypes.has(type)
  }
}

export const acceptedMessages = perWorld((world) => new AcceptedMessages(world))

/** Keeps back what was neither accepted nor paid for. An app can say anything over its connection. */
export function deliverOnlyAccepted(world: World): () => void {
  const accepted = acceptedMessages(world)
  world.mayDeliver = (message) => accepted.lets(message)
  // The service lets the user's app greet somebody, whom it has chosen itself.
  return world.on('eventSent', (to, eventCode, context) => {
    if (eventCode !== 'SystemChatUp') return
    const { friendUser, content } = SystemChatUpInfo.read(context)
    accepted.expect(to, friendUser.userId, 'Text', content)
  })
}

const ownKinds: Readonly<Record<string, AcceptedType>> = { text: 'Text', image: 'Pic', voice: 'Audio' }
const ownTypes: ReadonlySet<string> = new Set(Object.values(ownKinds))

const typeOf = (content: ImContent): string =>
  content.kind === 'custom' ? String(content.fields.type) : (ownKinds[content.kind] ?? '')

/** The words of a text, or the key of a picture or voice; null for all else. */
function saidIn(content: ImContent): string | null {
  if (content.kind === 'text') return content.text
  return content.kind === 'image' || content.kind === 'voice' ? content.remoteUrl : null
}
