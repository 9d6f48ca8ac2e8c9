import { platform } from '~/platform/current'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'

/** Shows a pasted picture and asks whether to send it: the clipboard may hold another than the user thinks. */
export async function confirmPicture(path: string, signal: AbortSignal): Promise<boolean> {
  const url = platform.files.url(path) ?? ''
  const picture = <img src={url} alt="" style={{ maxWidth: '100%', maxHeight: 240, borderRadius: 8 }} />
  return (await showConfirmDialog(picture, { title: '发送图片', confirmText: '发送', signal })) === true
}
