import type { ImContent } from '~/platform/im'
import { VOICE_SECONDS } from '../../people/hum'
import type { Person } from '../../people/Person'
import { SeededRandom } from '../../people/random'
import type { ChatLine, World } from '../../world'
import { companionAnswer } from '../companions/companionTalk'
import { visits } from '../visitors/visits'
import { chargeResident } from './chatMoney'
import { replies } from './replies'

export function answerLikePeople(world: World): () => void {
  const chatter = new Chatter(world)
  const deaf = world.on('messageSent', ({ from, to, content }) => chatter.hear(from, to, content))
  return () => {
    deaf()
    chatter.stop()
  }
}

/** Lets the people who live in the service answer messages: after 1 to 5 seconds, once for several in a row. */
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
    const { im } = this.world
    // People look at the writer's home page before they answer.
    const writer = this.world.person(to)
    if (writer) visits(this.world).add(person, writer)
    const ends = { from: person.id, to }
    const message = { ...ends, presentCash: chargeResident(this.world, ends) }
    const words = heard.kind === 'text' ? heard.text : ''

    if (isAnimatedEmoji(heard) || /骰子|猜拳/.test(words)) {
      this.#playAlong(message, JSON.stringify(heard).includes('猜拳'))
    } else if (/照片|自拍|看看你/.test(words) && person.photos.length > 0) {
      const remoteUrl = this.#random.pick(person.photos)
      im.send({ ...message, content: { kind: 'image', localPath: '', remoteUrl, thumbnail: '' } })
    } else if (/声音|发语音|唱/.test(words) && person.kind !== 'official') {
      const remoteUrl = `people/${person.id}/voice.wav`
      im.send({ ...message, content: { kind: 'voice', localPath: '', remoteUrl, duration: VOICE_SECONDS } })
    } else {
      const content =
        person.kind === 'ai'
          ? companionAnswer(this.world, person, to, heard)
          : replies(this.world).to(heard, { from: person, to })
      im.send({ ...message, content })
    }
  }

  #playAlong(message: ChatLine, isHand: boolean) {
    const name = isHand ? '[猜拳]' : '[骰子]'
    const result = isHand
      ? this.#random.pick(['paper', 'rock', 'scissors'])
      : String(this.#random.between(1, 6))
    const context = { expressionId: name, name, result, url: '', played: false }
    this.world.im.sendCustom({ ...message, type: 'Expression_Animation', context })
  }
}

/** Whether the message is a pair of dice, or a hand of rock, paper, scissors. */
const isAnimatedEmoji = (heard: ImContent) =>
  heard.kind === 'custom' && heard.fields.type === 'Expression_Animation'
