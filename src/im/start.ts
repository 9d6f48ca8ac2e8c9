import type { Login } from '~/account/session/loginWork'
import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { readStoredImToken } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { tellOfLostCode } from '~/ui/dialogs/tellOfLostCode'
import { showToast } from '~/ui/feedback/toast'
import { takeTurnsInFront } from './alerts/windowInFront'
import { imManager } from './connection/IMManager'
import { conversationList } from './conversations/ConversationListNotifier'
import { GlobalEventHandler } from './notices/GlobalEventHandler'
import { receiveMessage } from './receive/receiveMessage'
import { insertLeftMessages } from './send/insertSurely'
import { userCache } from './UserCacheManager'

const SHORTEST_PAUSE_MS = 2000
const LONGEST_PAUSE_MS = 60_000

/** Starts messaging after a login. Everything ends with the login. */
export async function start(login: Login): Promise<void> {
  const { signal } = login
  // The listeners come before the connection, which at once delivers the messages that have waited.
  GlobalEventHandler.start(login)
  takeTurnsInFront(signal)
  moments.messagingConnected.add(catchUp, { signal })
  imStatus.subscribe((status) => status === 'connected' && moments.messagingConnected.run(), { signal })
  imManager.onMessageReceived(receiveMessage)
  imManager.onOpened(() => void conversationList().ensureLoaded(), { signal })
  imManager.onOpened(insertLeftMessages, { signal })
  const keepTrying = connectUntilItStands(signal)
  const connected = await imManager.connect()
  void keepTrying()
  if (!signal.aborted && !connected && readStoredImToken()) showToast('消息服务连接失败，请检查网络后重试')
}

/**
 * Whether the engine won't connect by itself: the token was refused, or the engine's code isn't loaded. After a lost
 * network it does.
 */
const engineWontReconnect = () => !imManager.hasEngine || imStatus.state === 'tokenIncorrect'

/**
 * Connects again and again where the engine won't do so by itself: when a line is back, and after growing pauses.
 * Returns a function that tries at once.
 */
function connectUntilItStands(signal: AbortSignal): () => Promise<void> {
  let pause = SHORTEST_PAUSE_MS
  let timer: ReturnType<typeof setTimeout> | undefined
  const connect = guarded(async () => {
    clearTimeout(timer)
    if (signal.aborted || !engineWontReconnect()) return
    const connected = await imManager.connect()
    if (signal.aborted) return
    if (!imManager.hasEngine && pause > SHORTEST_PAUSE_MS) void tellOfLostCode({ byItself: true })
    if (!connected) timer = setTimeout(() => void connect(), pause)
    pause = connected ? SHORTEST_PAUSE_MS : Math.min(2 * pause, LONGEST_PAUSE_MS)
  })
  imStatus.subscribe(() => void connect(), { signal })
  moments.networkBack.add(connect, { signal })
  signal.addEventListener('abort', () => clearTimeout(timer), { once: true })
  return connect
}

/** Fetches what came while the app was away; runs after every connect. */
function catchUp(): void {
  userCache().forgetFailures()
  void conversationList().ensureLoaded(true)
}
