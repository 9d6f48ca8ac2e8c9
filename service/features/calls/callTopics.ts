import type { World } from '../../world'
import type { OngoingCall } from './OngoingCalls'

/** What the service writes over a call, and after how many seconds. */
const topics: readonly [seconds: number, text: string][] = [
  [10, '聊聊你们的家乡吧，说不定离得很近'],
  [40, '小提示：真诚的赞美最能打动人'],
  [90, '话题：最近看过的一部电影'],
  [150, '话题：如果明天放假，你想去哪里'],
  [240, '聊得来的话，挂断以后给TA发条消息吧'],
]

/** Shows the two parties ideas for their talk, each idea once. */
export function tellTopics({ im, now }: World, call: OngoingCall): void {
  const seconds = (now() - (call.acceptedAt ?? now())) / 1000
  const next = topics[call.toldTopics]
  if (!next || next[0] > seconds) return
  call.toldTopics++
  for (const { id } of [call.caller, call.receiver]) im.command(id, 'Text', { textTpl: next[1] })
}
