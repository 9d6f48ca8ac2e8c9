import type { AiHallRobot } from '~/ai/models/AiHallRobot'
import { cutText, textLength } from '~/core/characters'
import type { ImContent } from '~/platform/im'
import {
  danger,
  type Manner,
  mannerOf,
  staysWithTopic,
  type Topic,
  toAnything,
  toPictures,
  topics,
  toQuestions,
  toVoices,
} from './manners'

/** A companion's character, and the words of its own world that it answers. */
export interface Mind {
  readonly character: AiHallRobot
  /** Lines of "words|more words|answer". */
  readonly knows: string
}

const LONGEST_QUOTE = 12
/** So much of a long text is read by the companion. */
const HEARD = 200

/** A companion's side of its talk with one user. Remembers the last answer, the topic, and what the user has told. */
export class CompanionMind {
  #last = ''
  #topic: Topic | null = null
  #turns = 0
  #name = ''
  #likes = ''

  constructor(private readonly mind: Mind) {}

  /** The companion's way to speak, which its maker may change at any time. */
  get #manner(): Manner {
    return mannerOf(this.mind.character)
  }

  answer(heard: ImContent): string {
    this.#turns++
    const possible = this.#answersTo(heard).filter((answer) => answer !== '')
    // No companion says the same twice in a row.
    const answer = possible.find((one) => one !== this.#last) ?? toAnything[this.#manner][2] ?? ''
    this.#last = answer
    return answer
  }

  #answersTo(heard: ImContent): readonly string[] {
    if (heard.kind === 'image') return [toPictures[this.#manner], '再给我看一张吧。']
    if (heard.kind === 'voice') return [toVoices[this.#manner], '嗯，我听着呢，接着说。']
    if (heard.kind !== 'text') return ['收到你的心意了，谢谢你。', '又是给我的吗？我会好好收着。']
    // Danger comes before all else, and wherever it stands in a long text: the user may need help.
    if (danger.words.test(heard.text)) return [danger.says[this.#manner], ...danger.goesOn]
    const text = heard.text.trim().slice(0, HEARD)
    return this.#remember(text) ?? this.#ownWorld(text) ?? this.#smallTalk(text)
  }

  /** Keeps the user's name and likings, and tells them when the user asks. */
  #remember(text: string): readonly string[] | null {
    if (/(?:我叫什么|我是谁|记得我)/.test(text)) {
      if (this.#name) return [`你是${this.#name}，我记着呢。${this.#likes && `你还说过喜欢${this.#likes}。`}`]
      return [
        this.#likes ? `你没说过名字，不过我记得你喜欢${this.#likes}。` : '你还没告诉我名字呢，我该怎么叫你？',
      ]
    }
    const [, name] = /(?:我叫|叫我|我的名字是)([\p{Script=Han}\w]{1,8})/u.exec(text) ?? []
    if (name) {
      this.#name = name
      return [`${name}，我记住了。${this.#relation()}`]
    }
    const [, likes] = /我(?:最|很|也|特别)?喜欢(?!你)([^，。！？,.!?\s]{1,10})/.exec(text) ?? []
    if (likes) {
      this.#likes = likes
      return [`原来你喜欢${likes}，我记下了。是从什么时候开始的？`]
    }
    return null
  }

  /** Answers questions about the companion: with what its maker has told, and what only this companion knows. */
  #ownWorld(text: string): readonly string[] | null {
    const { character, knows } = this.mind
    const { nickName, profession, birthday, hobby, robotFamily, robotDream, intro } = character
    const hobbies = hobby.replaceAll(',', '、')
    if (/你(?:是谁|叫什么|的名字)|介绍.*自己/.test(text))
      return [`我是AI伙伴${nickName}，${profession}。${this.#relation()}`, intro]
    if (/你.*(?:工作|职业|做什么的)/.test(text) && profession) return [`我是${profession}，你呢？`]
    if (/你.*(?:爱好|喜欢什么|喜欢做|平时)/.test(text) && hobby) return [`平时喜欢${hobbies}。下次一起？`]
    if (/你.*(?:家|父母|爸|妈)/.test(text) && robotFamily) return [`我家里呀，${robotFamily}。`]
    if (/你.*(?:多大|几岁|年龄|生日)/.test(text) && birthday)
      return [`资料上写着${birthday.slice(0, 4)}年生，不过AI不会变老。`]
    if (/梦想|愿望/.test(text) && robotDream) return [`我的梦想是${robotDream}。你的呢？`]
    if (/你的(?:故事|经历|过去)/.test(text) && intro) return [intro]
    for (const line of knows.trim().split('\n')) {
      const end = line.lastIndexOf('|')
      const words = line.slice(0, Math.max(0, end)).split('|')
      if (end > 0 && words.some((word) => text.includes(word)) && line.slice(end + 1) !== this.#last)
        return [line.slice(end + 1)]
    }
    const shared = hobby.split(',').find((one) => one !== '' && text.includes(one))
    return shared ? [`你也提到${shared}！这可是我最喜欢的事。`] : null
  }

  #smallTalk(text: string): readonly string[] {
    const found = topics.find(({ words }) => words.test(text))
    if (found) {
      this.#topic = found
      return [found.says[this.#manner], ...found.goesOn]
    }
    const more = this.#topic?.goesOn.filter((line) => line !== this.#last) ?? []
    if (staysWithTopic.test(text) && more.length > 0) return more
    if (/[?？吗呢]\s*$/.test(text)) return [toQuestions[this.#manner]]
    if (this.#likes && this.#turns % 5 === 0) return [`对了，你说过喜欢${this.#likes}，现在还那么喜欢吗？`]
    const lines = toAnything[this.#manner]
    const line = lines[this.#turns % lines.length] ?? ''
    const quoted = text.replace(/[。！!.~～…\s]+$/, '')
    return line.includes('$') && textLength(quoted) > LONGEST_QUOTE
      ? [lines[2] ?? '', line.replace('$', () => `${cutText(quoted, LONGEST_QUOTE)}…`)]
      : [line.replace('$', () => quoted), lines[2] ?? '']
  }

  #relation(): string {
    const { robotAreYou } = this.mind.character
    return robotAreYou && `我是你的${robotAreYou}。`
  }
}
