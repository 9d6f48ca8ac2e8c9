import { openSheet } from '~/ui/dialogs/openDialog'
import { AiChatCardSeller } from './AiChatCardSeller'
import { AiChatPaySheet } from './AiChatPaySheet'

/** Sells cards for a companion in a sheet. Gives whether the user has paid, however the sheet closes. */
export async function openAiChatPaySheet(robotId: number): Promise<boolean> {
  const open = new AbortController()
  const seller = new AiChatCardSeller(robotId, open.signal)
  await openSheet(() => <AiChatPaySheet seller={seller} />, {
    label: '畅聊卡',
    beforeDismiss: () => seller.mayClose(),
  })
  open.abort()
  return seller.hasPaid
}
