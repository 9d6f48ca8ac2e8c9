import { QuickReplyBean } from '~/chat/quickReplies/FastReplyBean'
import { CODE, refuse } from '../../call'
import { perWorld } from '../../world'

export const MOST_GREETINGS = 10
/** How often a user's own greeting may be sent: the same words to everybody say nothing. */
const USES = 8

const first = [
  { content: '你好呀，很高兴认识你', remainTimes: null },
  { content: '看了你的资料，感觉很聊得来', remainTimes: 5 },
  { content: '今天过得怎么样？', remainTimes: 1 },
  { content: '周末一般喜欢做什么？', remainTimes: 0 },
]

/** The texts with which users greet others. */
class Greetings {
  readonly #lists = new Map<number, readonly QuickReplyBean[]>()
  #lastId = 0

  of(userId: number): readonly QuickReplyBean[] {
    const known = this.#lists.get(userId)
    if (known) return known
    const list = first.map((one) => QuickReplyBean.make({ ...one, replyId: ++this.#lastId }))
    this.#lists.set(userId, list)
    return list
  }

  add(userId: number, content: string): void {
    const list = this.of(userId)
    if (content === '') throw refuse(CODE.toast, '招呼语不能为空')
    if (list.length >= MOST_GREETINGS) throw refuse(CODE.toast, `最多添加${MOST_GREETINGS}条招呼语`)
    if (list.some((one) => one.content === content)) throw refuse(CODE.toast, '已经有这条招呼语了')
    const greeting = QuickReplyBean.make({ content, replyId: ++this.#lastId, remainTimes: USES })
    this.#lists.set(userId, [...list, greeting])
  }

  delete(userId: number, replyId: number): void {
    this.#lists.set(
      userId,
      this.of(userId).filter((one) => one.replyId !== replyId),
    )
  }

  /** Counts a greeting that was sent. The sheet of greetings sends only the text, the chat's strip also the id. */
  count(userId: number, message: { replyId: number; content: string }): void {
    const { replyId, content } = message
    const used = ({ replyId: id, content: text }: QuickReplyBean) =>
      replyId > 0 ? id === replyId : text === content
    this.#lists.set(
      userId,
      this.of(userId).map((one) =>
        one.remainTimes !== null && used(one)
          ? { ...one, remainTimes: Math.max(0, one.remainTimes - 1) }
          : one,
      ),
    )
  }
}

export const greetingTexts = perWorld(() => new Greetings())
