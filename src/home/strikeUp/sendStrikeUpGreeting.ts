import { imStatus } from '~/core/imStatus'
import { isJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { ChatUser } from '~/im/models/ChatUser'
import { ImMessageSender, NOT_OPEN } from '~/im/send/ImMessageSender'
import { myUserId } from '~/im/userIds'
import { log } from '~/platform/log'
import type { BoxValue } from '~/platform/Platform'
import { randomId } from '~/platform/randomId'

/** Greetings that are paid for and have not gone out yet; they outlive the run. */
const KEY = 'greetings_to_send'

let sending: Promise<void> | null = null

/** Sends the greeting as a message of the own user, at once or as soon as messaging is connected. */
export async function sendStrikeUpGreeting(receiver: ChatUser, text: string): Promise<void> {
  const content = text.trim()
  const { userId } = receiver
  if (!content) {
    log(`搭讪成功但未返回消息内容，跳过IM发送: userId=${userId}`)
    return
  }
  const greeting = { id: randomId(), from: myUserId() ?? 0, content, receiver: ChatUser.write(receiver) }
  await keep([...kept(), greeting as BoxValue])
  await sendKeptGreetings()
}

/** Sends what waits, one after the other; runs after each connect. */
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
    const me = myUserId() ?? 0
    const next = kept().find((one) => isJsonMap(one) && one.from === me)
    if (!next || !isJsonMap(next) || imStatus.state !== 'connected' || signal.aborted) return
    const receiver = ChatUser.read(next.receiver)
    const sender = new ImMessageSender(String(receiver.userId), receiver)
    // A refused one stays in the chat as a failed message, from where the user can send it again.
    const code = await sender.sendByType('Text', String(next.content), { uid: String(next.id) })
    log(code === 0 ? `搭讪消息已发送: to=${receiver.userId}` : `搭讪消息发送失败: to=${receiver.userId}`)
    // Messaging had ended before it could take it.
    if (code === NOT_OPEN) return
    await keep(kept().filter((one) => !isJsonMap(one) || one.id !== next.id))
  }
}

/** A disk that is full does not hold up what this run can still send. */
const keep = (greetings: BoxValue[]): Promise<void> =>
  KeyValueStore.current.write(KEY, greetings).catch((error) => log.error('搭讪消息保存失败', error))

function kept(): BoxValue[] {
  const value = KeyValueStore.current.read(KEY)
  return Array.isArray(value) ? value : []
}
