import type { TplBean } from '~/im/models/TplBean'
import type { ImMessageSender } from '~/im/send/ImMessageSender'

/** Puts a centred notice into a conversation, on this device alone. */
export async function insertNotice(sender: ImMessageSender, notice: TplBean): Promise<void> {
  await sender.insertSimulatedMessage('SystemMessage', { ...notice })
}
