import { platform } from '~/platform/current'
import { showToast } from '../feedback/toast'

/** Copies a text and tells the user so. Does nothing for an empty text. */
export async function copyToClipboard(text: string, signal?: AbortSignal): Promise<void> {
  if (text === '') return
  await platform.clipboard.write(text)
  if (!signal?.aborted) showToast('复制成功')
}
