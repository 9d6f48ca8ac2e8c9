import type { SessionStart } from '~/account/session/sessionServices'
import { imStatus } from '~/core/imStatus'
import { showToast } from '~/ui/feedback/toast'
import { imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { receiveMessage } from './receive/receiveMessage'
import { userCache } from './UserCacheManager'

// Messaging follows the login session; the app's start joins these to it.

export async function startMessaging({ signal }: SessionStart): Promise<void> {
  imManager.onMessageReceived(receiveMessage)
  imManager.onOpened(() => void conversationList().ensureLoaded())
  // The engine comes back by itself from a lost network, but not with a token that has run out.
  const stop = imStatus.subscribe((status) => {
    if (status === 'tokenIncorrect') void imManager.connect()
  })
  signal.addEventListener('abort', stop, { once: true })
  const connected = await imManager.connect()
  if (!signal.aborted && !connected) showToast('消息服务连接失败，请检查网络后重试')
}

/** After every connect: fetches what came while the app was away. */
export function catchUp(): void {
  userCache().forgetFailures()
  void conversationList().ensureLoaded(true)
}

export async function reconnectMessaging(): Promise<void> {
  await imManager.connect()
}
