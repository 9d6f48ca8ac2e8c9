import { imStatus } from '~/core/imStatus'
import { serviceNow } from '~/core/serviceClock'
import { userScope } from '~/core/userScope'
import { imManager } from '~/im/connection/IMManager'
import { parseImMessage } from '~/im/decode/parseImMessage'
import { ImMessageSender, NOT_OPEN } from '~/im/send/ImMessageSender'
import { log } from '~/platform/log'
import { type KeptGreeting, keptGreetings } from './keptGreetings'

/**
 * After this time a greeting is no longer sent by itself: the two may have long been talking on another device. It stands
 * in the chat as not sent, where a tap sends it.
 */
const LATE_MS = 24 * 3_600_000

let sending: Promise<void> | null = null

/** Sends a greeting that is paid for as a message, at once or as soon as its sender is connected. */
export async function sendStrikeUpGreeting(greeting: KeptGreeting, text: string): Promise<void> {
  const content = text.trim()
  if (!content) {
    log(`搭讪成功但未返回消息内容，跳过IM发送: userId=${greeting.receiver.userId}`)
    return keptGreetings.remove(greeting)
  }
  await keptGreetings.keep({ ...greeting, content })
  await sendKeptGreetings()
}

/** Sends the greetings that are paid for, one after the other. Runs after each connect. */
export function sendKeptGreetings(): Promise<void> {
  sending ??= sendAll()
    .catch((error) => log.error('搭讪消息发送失败', error))
    .finally(() => {
      sending = null
    })
  return sending
}

async function sendAll(): Promise<void> {
  const { signal } = userScope
  for (;;) {
    const next = keptGreetings.mine().find(({ content }) => content !== '')
    if (!next || imStatus.state !== 'connected' || signal.aborted) return
    if (!(await hasWrittenSince(next))) {
      // Messaging has closed before it could take the greeting, which therefore stays stored.
      if ((await bringIntoChat(next)) === NOT_OPEN) return
    }
    await keptGreetings.remove(next)
  }
}

/** Sends a greeting, or shows a late one as not sent. Gives the code of the answer. */
async function bringIntoChat({ id, receiver, content, since }: KeptGreeting): Promise<number> {
  const sender = new ImMessageSender(String(receiver.userId), receiver)
  if (serviceNow() - since > LATE_MS) {
    const message = sender.create('Text', content)
    if (!message) return NOT_OPEN
    await sender.insert({ ...message, uid: id, sentStatus: 'failed' })
    return 0
  }
  // A greeting that messaging refuses stands in the chat as a failed message, and the user can send it again there.
  const code = await sender.sendByType('Text', content, { uid: id })
  log(code === 0 ? `搭讪消息已发送: to=${receiver.userId}` : `搭讪消息发送失败: to=${receiver.userId}`)
  return code
}

/** Whether the other person has got a message since the user's tap: the greeting itself, or the user's own words. */
async function hasWrittenSince({ receiver, since }: KeptGreeting): Promise<boolean> {
  const newest = await imManager.getHistoryMessages(String(receiver.userId))
  return (newest ?? []).some(
    (message) =>
      message.direction === 'send' &&
      message.sentTime >= since &&
      !['sending', 'failed'].includes(message.sentStatus) &&
      !parseImMessage(message).business.simulate,
  )
}
