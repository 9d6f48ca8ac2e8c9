import type { Login } from '~/account/session/loginWork'
import { guarded } from '~/core/guarded'
import { imStatus } from '~/core/imStatus'
import { moments } from '~/core/moments'
import { tellOfLostCode } from '~/ui/dialogs/tellOfLostCode'
import { showToast } from '~/ui/feedback/toast'
import { takeTurnsInFront } from './alerts/windowInFront'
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
  takeTurnsInFront(signal)
  moments.messagingConnected.add(catchUp, { signal })
  imStatus.subscribe((status) => status === 'connected' && moments.messagingConnected.run(), { signal })
  imManager.onMessageReceived(receiveMessage)
  imManager.onOpened(() => void conversationList().ensureLoaded(), { signal })
  const keepTrying = connectUntilItStands(signal)
  const connected = await imManager.connect()
  void keepTrying()
  if (!signal.aborted && !connected) showToast('消息服务连接失败，请检查网络后重试')
}

/** The engine comes back by itself from a lost network; not with a refused token, nor before its code is here. */
const comesNotByItself = () => !imManager.hasEngine || imStatus.state === 'tokenIncorrect'

/**
 * Asks for a connection that does not come by itself until it stands: when a line is back, and after growing
 * pauses. Gives the way to ask at once.
 */
function connectUntilItStands(signal: AbortSignal): () => Promise<void> {
  let pause = SHORTEST_PAUSE_MS
  let timer: ReturnType<typeof setTimeout> | undefined
  const connect = guarded(async () => {
    clearTimeout(timer)
    if (signal.aborted || !comesNotByItself()) return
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

/** After every connect: fetches what came while the app was away. */
function catchUp(): void {
  userCache().forgetFailures()
  void conversationList().ensureLoaded(true)
}
