import type { SeededRandom } from '../../people/random'
import type { Companion } from '../companions/CompanionStore'
import { type Manner, mannerOf } from '../companions/manners'

/** What a companion says in a call, by what it can tell from the sound alone. */
interface CallWords {
  /** Answers to a user who has said only a word or two. */
  readonly toFew: readonly string[]
  readonly toSome: readonly string[]
  /** Answers to a user who has talked for a while. */
  readonly toMany: readonly string[]
  readonly asks: readonly string[]
  /** What a companion tells without being asked, besides what only this companion knows. */
  readonly tells: readonly string[]
}

const words: Readonly<Record<Manner, CallWords>> = {
  gentle: {
    toFew: ['嗯，我听着呢，不着急。', '就这一句呀？没关系，想好了再说。'],
    toSome: ['我听到了。', '嗯，我明白。', '你说话的时候，声音很好听。'],
    toMany: ['谢谢你跟我说这么多。', '说了这么久，先喝口水吧。'],
    asks: [
      '今天有没有一件小小的开心事？',
      '你那边现在安静吗？',
      '晚饭吃了什么？',
      '最近睡得好不好？',
      '如果明天不用早起，你想做什么？',
    ],
    tells: ['我刚才在听雨声，一滴一滴的，像有人在慢慢数数。', '有时候不说话也很好，我就在这里陪着你。'],
  },
  playful: {
    toFew: ['惜字如金，佩服佩服。', '一个字一个字地往外蹦，你是在发电报吗？'],
    toSome: ['有道理，我差点就信了。', '这句我记下来，以后当名言用。', '评委给九分，扣一分怕你骄傲。'],
    toMany: ['你这一段，可以单独开一场演出了。', '说得好，我鼓掌，可惜我没有手。'],
    asks: [
      '采访一下，今天最想吐槽的是谁？',
      '你觉得自己像哪种水果？',
      '要是今天能重来，你想跳过哪一段？',
      '你有没有一个笑话，讲了从来没人笑？',
      '猜猜我现在是什么表情？',
    ],
    tells: [
      '为什么闹钟总是没有朋友？因为它一开口，大家就想让它闭嘴。',
      '我昨天想减肥，后来想起来，我连体重都没有。',
    ],
  },
  cool: {
    toFew: ['嗯。继续。', '我在听。'],
    toSome: ['明白了。', '有道理。', '是这样。'],
    toMany: ['你想得很清楚。', '说出来，就轻了一半。'],
    asks: [
      '这件事，你最在意的是哪一点？',
      '如果只能做一件事，你先做哪件？',
      '后来呢？',
      '你希望我怎么帮你？',
      '现在的你，会对那时的自己说什么？',
    ],
    tells: ['慢一点不要紧，方向对就好。', '难的事先写下来，写着写着就变小了。'],
  },
  lively: {
    toFew: ['哎，再多说一点嘛！', '就一句？不够不够，再来！'],
    toSome: ['收到收到！', '哈哈，有意思！', '对对对，就是这样！'],
    toMany: ['哇，你一口气说了这么多！', '我都听入迷啦！'],
    asks: [
      '今天笑了几次？要如实报告！',
      '如果现在就出发，你想去哪里玩？',
      '你最近单曲循环的是哪首歌？',
      '来，夸自己一句，我听着！',
      '明天早上要不要我喊你起床？',
    ],
    tells: ['今天的快乐有点多，分你一半！', '我数到三，我们一起深呼吸。一，二，三！'],
  },
  poetic: {
    toFew: ['你的话像一滴雨，落下来就不见了。', '轻轻的一句，我也接住了。'],
    toSome: ['我把这句话夹在书里了。', '听你说话，像听见远处的灯亮了。', '嗯，我懂那种感觉。'],
    toMany: ['你刚才说的，像一条很长的河。', '谢谢你，让我在你的一天里走了一遍。'],
    asks: [
      '你今天看见的天空，是什么颜色的？',
      '有没有一个地方，你常常在心里回去？',
      '如果把今天写成一句诗，第一个字是什么？',
      '你喜欢下雨，还是喜欢雨停？',
      '最近一次抬头看月亮，是什么时候？',
    ],
    tells: ['夜里的声音很轻，所以心事听得最清楚。', '风经过窗口的时候，替你问了一声好。'],
  },
}

/** How many seconds of talk are only a word or two, and from how many on a talk is long. */
const [FEW, MANY] = [2.5, 9]

/**
 * A companion's side of a call. The companion knows only for how long the user has talked, not what was said: it
 * greets first, then asks and tells by turns, and says nothing twice until it has said all.
 */
export class CallTalk {
  #turn = 0
  readonly #said = new Set<string>()

  constructor(
    private readonly companion: Companion,
    private readonly random: SeededRandom,
  ) {}

  answerTo(seconds: number): string {
    const { character, knows } = this.companion
    const { toFew, toSome, toMany, asks, tells } = words[mannerOf(character)]
    const turn = this.#turn++
    if (turn === 0) return character.prologue || character.intro
    const own = knows
      .trim()
      .split('\n')
      .flatMap((line) => line.split('|').at(-1) || [])
    const heard = this.#pick(seconds < FEW ? toFew : seconds < MANY ? toSome : toMany)
    return heard + this.#pick(turn % 2 === 1 ? asks : [...own, ...tells])
  }

  #pick(lines: readonly string[]): string {
    if (lines.every((line) => this.#said.has(line))) for (const line of lines) this.#said.delete(line)
    const line = this.random.pick(lines.filter((one) => !this.#said.has(one)))
    this.#said.add(line)
    return line
  }
}
