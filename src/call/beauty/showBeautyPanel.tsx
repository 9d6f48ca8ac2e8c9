import { isOhos } from '~/platform/current'
import { openSheet } from '~/ui/dialogs/openDialog'
import { BeautyPanel } from './BeautyPanel'

/** Opens the panel in which the user sets his looks, over his picture in a call; ends when it is closed. */
export async function showBeautyPanel(signal: AbortSignal): Promise<void> {
  if (isOhos()) return
  await openSheet(() => <BeautyPanel floats />, { label: '美颜', barrier: 'clear', signal })
}
