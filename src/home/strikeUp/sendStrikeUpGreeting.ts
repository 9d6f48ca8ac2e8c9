import { imStatus } from '~/core/imStatus'
import { KeptList } from '~/core/KeptList'
import { userScope } from '~/core/userScope'
import { ChatUser } from '~/im/models/ChatUser'
import { ImMessageSender, NOT_OPEN } from '~/im/send/ImMessageSender'
import { myUserId } from '~/im/userIds'
import { log } from '~/platform/log'
import { randomId } from '~/platform/randomId'

/** Greetings that are paid for and not sent yet. */
const greetings = new KeptList('greetings_to_send', '搭讪消息保存失败')

let sending: Promise<void> | null = null

/** Sends the greeting as a message, at once or as soon as its sender is connected. */
export async function sendStrikeUpGreeting(
  receiver: ChatUser,
  text: string,
  from = myUserId() ?? 0,
): Promise<void> {
  const content = text.trim()
  const { userId } = receiver
  if (!content) {
    log(`搭讪成功但未返回消息内容，跳过IM发送: userId=${userId}`)
    return
  }
  await greetings.add({ id: randomId(), from, content, receiver: ChatUser.write(receiver) })
  await sendKeptGreetings()
}

/** Sends the stored greetings, one after the other. Runs after each connect. */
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
    const next = greetings.entries.find(({ from }) => from === me)
    if (!next || imStatus.state !== 'connected' || signal.aborted) return
    const receiver = ChatUser.read(next.receiver)
    const sender = new ImMessageSender(String(receiver.userId), receiver)
    // A greeting that messaging refuses stands in the chat as a failed message, and the user can send it again there.
    const code = await sender.sendByType('Text', String(next.content), { uid: String(next.id) })
    log(code === 0 ? `搭讪消息已发送: to=${receiver.userId}` : `搭讪消息发送失败: to=${receiver.userId}`)
    // Messaging has closed before it could take the greeting, which therefore stays stored.
    if (code === NOT_OPEN) return
    await greetings.remove(String(next.id))
  }
}
