import type { Session } from '~/core/session'
import { isAbort } from '~/core/signals'
import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import { log } from '~/platform/log'
import { offerRestartAgain, tellOfLostCode } from '~/ui/dialogs/tellOfLostCode'

export interface Login {
  readonly session: Session
  /** True when the stored session of an earlier run goes on; false when the user has just logged in. */
  readonly restored: boolean
  /** Aborts when the session ends, and with it all that was started. */
  readonly signal: AbortSignal
}

/** Begins what a feature does by itself until the login ends: messaging, the heartbeat, players. */
type BeginLogin = (login: Login) => unknown
export type LoginStarts = Readonly<Record<string, BeginLogin>>

const SHORTEST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 10_000

let loadStarts = async (): Promise<LoginStarts> => ({})

/** Says how the code is fetched with which the features begin a login. */
export function setLoginStarts(load: typeof loadStarts): void {
  loadStarts = load
}

/** Begins the work of all features for a logged-in user, side by side: none waits for another. */
export async function beginLoginWork(login: Login): Promise<void> {
  // This fails only when the login has ended before the code came.
  const starts = await loadUntilEnd('features', loadStarts, login.signal).catch((): LoginStarts => ({}))
  for (const [name, start] of Object.entries(starts)) void begin(name, start, login)
}

/** A failure is only logged, so that it stops no other feature. */
async function begin(name: string, start: BeginLogin, login: Login): Promise<void> {
  try {
    await start(login)
  } catch (error) {
    if (!isAbort(error)) log.error(`${name}: 启动失败`, error)
  }
}

/**
 * Loads code until it is there. After a failure asks again: after growing pauses, and when the network comes back. Where
 * that is no use the user is offered a new start, with `offersAgain` also after they have refused one.
 */
export async function loadUntilEnd<Code>(
  name: string,
  load: () => Promise<Code>,
  signal: AbortSignal,
  { offersAgain = false } = {},
): Promise<Code> {
  for (let pause = SHORTEST_PAUSE_MS; ; pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
    try {
      const code = await load()
      signal.throwIfAborted()
      return code
    } catch (error) {
      signal.throwIfAborted()
      log.error(`${name}: code not loaded`, error)
      if (offersAgain && pause === SHORTEST_PAUSE_MS) offerRestartAgain()
      if (pause > 2 * SHORTEST_PAUSE_MS) void tellOfLostCode({ byItself: true })
      await sleepOrNetwork(pause, signal)
    }
  }
}
