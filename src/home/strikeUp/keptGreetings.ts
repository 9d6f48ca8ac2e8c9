import { type JsonMap, parseInt, parseString } from '~/core/json'
import { KeptList } from '~/core/KeptList'
import { serviceNow } from '~/core/serviceClock'
import { ChatUser } from '~/im/models/ChatUser'
import { myUserId } from '~/im/userIds'
import { platform } from '~/platform/current'
import { randomId } from '~/platform/randomId'

/** A greeting, from the user's tap until its message has gone out. */
export interface KeptGreeting {
  /** The id of its message, which arrives once, however often and by whichever window it is sent. */
  readonly id: string
  /** The id of the user who greets. */
  readonly from: number
  readonly receiver: ChatUser
  /** The time of the tap. */
  readonly since: number
  /** Its words, which the service gives for the payment; "" until then. */
  readonly content: string
}

const kept = new KeptList('greetings_to_send', '搭讪消息保存失败')

const read = ({ id, from, receiver, since, content }: JsonMap): KeptGreeting => ({
  id: parseString(id),
  from: parseInt(from),
  receiver: ChatUser.read(receiver),
  since: parseInt(since),
  content: parseString(content),
})

export const keptGreetings = {
  /** The greetings of the logged-in user. */
  mine: (): KeptGreeting[] => kept.entries.map(read).filter(({ from }) => from === (myUserId() ?? 0)),

  /** Keeps that the user greets a person. After an unanswered tap it is the same greeting as before. */
  async begin(receiver: ChatUser): Promise<KeptGreeting> {
    const begun = keptGreetings.mine().find((one) => one.receiver.userId === receiver.userId)
    const { id, content } = begun ?? { id: randomId(), content: '' }
    const greeting = { id, from: myUserId() ?? 0, receiver, since: serviceNow(), content }
    await keptGreetings.keep(greeting)
    return greeting
  },

  keep: (greeting: KeptGreeting) => kept.add({ ...greeting, receiver: ChatUser.write(greeting.receiver) }),
  remove: ({ id }: KeptGreeting) => kept.remove(id),

  /** Gives a greeting as it is now, after what other windows have done; null when it is no longer kept. */
  async readAnew({ id }: KeptGreeting): Promise<KeptGreeting | null> {
    const entry = await kept.readAnew(id)
    return entry && read(entry)
  },

  /** Waits until no other window pays for the greeting, and keeps them from it until the signal aborts. */
  takeTurn: ({ id }: KeptGreeting, signal: AbortSignal) => platform.turns.take(`greeting ${id}`, signal),
}
