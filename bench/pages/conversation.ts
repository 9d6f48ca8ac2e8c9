import type { MessageActions } from '~/chat/rows/MessageActions'
import type { ImContent, ImMessage } from '~/platform/im'
import { imMessage } from '~/platform/imMessages'

export const ME = 7

const words = [
  '你好呀',
  '今天一起去海边走走吗？[微笑]',
  '好啊，我带上相机，顺便给你拍几张照片，晚上再去那家新开的店吃饭[酷]',
]

/** The content of a message: mostly a text, sometimes a voice or a picture. */
export function content(index: number): ImContent {
  if (index % 9 === 4) return { kind: 'voice', localPath: '', remoteUrl: 'a.mp3', duration: index % 60 }
  if (index % 9 === 7) return { kind: 'image', localPath: '', remoteUrl: '', thumbnail: '' }
  return { kind: 'text', text: `${words[index % words.length]} ${index}` }
}

/** Makes the messages of a chat. The last one says "newest". */
export function conversation(targetId: string, count: number): ImMessage[] {
  return Array.from({ length: count }, (_, index) => {
    const own = index % 3 === 0
    return imMessage({
      uid: `${targetId} ${index}`,
      targetId,
      senderUserId: own ? String(ME) : targetId,
      direction: own ? 'send' : 'receive',
      sentStatus: 'sent',
      receivedStatus: 'read',
      sentTime: 1_700_000_000_000 + index * 50_000,
      content: index === count - 1 ? 'newest' : content(index),
    })
  })
}

const nothing = () => {}
export const actions: MessageActions = {
  onBubbleTap: nothing,
  onPeerAvatarTap: nothing,
  onOwnAvatarTap: nothing,
  onResendTap: nothing,
  onGiftTap: nothing,
  onTipsTap: nothing,
  onInviteTap: nothing,
  onQuoteTap: nothing,
  onVoiceTap: nothing,
  onSuggestionTap: nothing,
  onTextLongPress: nothing,
}

export const frame = () => new Promise<number>((next) => requestAnimationFrame(next))

/** Waits until the next frame has been drawn. */
export async function painted(): Promise<void> {
  await frame()
  await new Promise((next) => setTimeout(next))
}

/** Gives how many frames are drawn until `isSo` gives true. */
export async function framesUntil(isSo: () => boolean): Promise<number> {
  const start = performance.now()
  let frames = 0
  do {
    if (performance.now() - start > 20_000) throw new Error(`Not after ${frames} frames: ${isSo}`)
    await painted()
    frames++
  } while (!isSo())
  return frames
}
