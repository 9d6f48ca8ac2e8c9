import { isOhos } from '~/platform/current'
import { openSheet } from '~/ui/dialogs/openDialog'
import { BeautyPanel } from './BeautyPanel'

/** Opens the panel with the beauty settings over the user's picture in a call; resolves when it is closed. */
export async function showBeautyPanel(signal: AbortSignal): Promise<void> {
  if (isOhos()) return
  await openSheet(() => <BeautyPanel floats />, { label: '美颜', barrier: 'clear', signal })
}
