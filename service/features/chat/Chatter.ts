import type { ImContent } from '~/platform/im'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import type { ChatLine, World } from '../../world'
import { visits } from '../visitors/visits'
import { chargeResident } from './chatMoney'
import { replyTo } from './replies'

export function answerLikePeople(world: World): () => void {
  const chatter = new Chatter(world)
  const deaf = world.on('messageSent', ({ from, to, content }) => chatter.hear(from, to, content))
  return () => {
    deaf()
    chatter.stop()
  }
}

/** People who live in the service answer a chat after 1 to 5 seconds, once for several messages in a row. */
export class Chatter {
  readonly #random = new SeededRandom(7)
  readonly #answering = new Map<string, ReturnType<typeof setTimeout>>()

  constructor(private readonly world: World) {}

  hear(from: number, to: number, content: ImContent): void {
    const person = this.world.person(to)
    if (!person?.chatty || this.world.im.isConnected(to)) return
    const chat = `${to} ${from}`
    clearTimeout(this.#answering.get(chat))
    const answer = () => {
      this.#answering.delete(chat)
      this.#answer(person, from, content)
    }
    this.#answering.set(chat, setTimeout(answer, this.#random.between(1000, 5000)))
  }

  stop(): void {
    for (const timer of this.#answering.values()) clearTimeout(timer)
    this.#answering.clear()
  }

  #answer(person: Person, to: number, heard: ImContent): void {
    // First they look at who is writing.
    const writer = this.world.person(to)
    if (writer) visits(this.world).add(person, writer)
    const ends = { from: person.id, to }
    const message = { ...ends, presentCash: chargeResident(this.world, ends) }
    const chance = this.#random.next()
    if (heard.kind === 'custom' && heard.fields.type === 'Expression_Animation') {
      this.#playAlong(message, heard)
    } else if (person.kind === 'official') {
      this.world.im.send({ ...message, content: replyTo(heard, person, this.#random) })
    } else if (chance < 0.06 && person.photos.length > 0) {
      const remoteUrl = this.#random.pick(person.photos)
      this.world.im.send({ ...message, content: { kind: 'image', localPath: '', remoteUrl, thumbnail: '' } })
    } else if (chance < 0.1) {
      const remoteUrl = `people/${person.id}/voice.wav`
      this.world.im.send({ ...message, content: { kind: 'voice', localPath: '', remoteUrl, duration: 6 } })
    } else if (chance < 0.14) {
      this.#playAlong(message, null)
    } else {
      this.world.im.send({ ...message, content: replyTo(heard, person, this.#random) })
    }
  }

  /** Throws the dice, or shows a hand when the other did. */
  #playAlong(message: ChatLine, heard: Extract<ImContent, { kind: 'custom' }> | null) {
    const isHand = JSON.stringify(heard?.fields ?? '').includes('猜拳')
    const name = isHand ? '[猜拳]' : '[骰子]'
    const result = isHand
      ? this.#random.pick(['paper', 'rock', 'scissors'])
      : String(this.#random.between(1, 6))
    const context = { expressionId: name, name, result, url: '', played: false }
    this.world.im.sendCustom({ ...message, type: 'Expression_Animation', context })
  }
}
