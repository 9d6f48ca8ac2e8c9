import type { Login } from '~/account/session/loginWork'
import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { moments } from '~/core/moments'
import { showToast } from '~/ui/feedback/toast'
import { imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { GlobalEventHandler } from './notices/GlobalEventHandler'
import { receiveMessage } from './receive/receiveMessage'
import { userCache } from './UserCacheManager'

const SHORTEST_PAUSE_MS = 2000
const LONGEST_PAUSE_MS = 60_000

/** Messaging begins and ends with the login. */
export async function start({ signal }: Login): Promise<void> {
  // Before the connection, which at once delivers what has waited for the user.
  GlobalEventHandler.start(signal)
  moments.messagingConnected.add(catchUp, { signal })
  imManager.onMessageReceived(receiveMessage)
  imManager.onOpened(() => void conversationList().ensureLoaded())
  replaceRefusedTokens(signal)
  const connected = await imManager.connect()
  if (!signal.aborted && !connected) showToast('消息服务连接失败，请检查网络后重试')
}

/**
 * The engine comes back by itself from a lost network, but not with a token that was refused. A new one is
 * asked for until the connection stands: when a line is back, and after growing pauses.
 */
function replaceRefusedTokens(signal: AbortSignal): void {
  let pause = SHORTEST_PAUSE_MS
  let timer: ReturnType<typeof setTimeout> | undefined
  const replace = guarded(async () => {
    clearTimeout(timer)
    if (signal.aborted || imStatus.state !== 'tokenIncorrect') return
    const connected = await imManager.connect()
    if (signal.aborted) return
    if (!connected) timer = setTimeout(() => void replace(), pause)
    pause = connected ? SHORTEST_PAUSE_MS : Math.min(2 * pause, LONGEST_PAUSE_MS)
  })
  const stops = [imStatus.subscribe(() => void replace()), moments.networkBack.add(replace)]
  const end = () => {
    clearTimeout(timer)
    for (const stop of stops) stop()
  }
  signal.addEventListener('abort', end, { once: true })
}

/** After every connect: fetches what came while the app was away. */
function catchUp(): void {
  userCache().forgetFailures()
  void conversationList().ensureLoaded(true)
}

export async function reconnectMessaging(): Promise<void> {
  await imManager.connect()
}
