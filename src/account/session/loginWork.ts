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
export type BeginLogin = (login: Login) => unknown

interface LoginWork {
  readonly name: string
  /** Fetches the feature's code. */
  readonly load: () => Promise<BeginLogin>
}

const SHORTEST_PAUSE_MS = 1000
const LONGEST_PAUSE_MS = 10_000

const works: LoginWork[] = []

export function addLoginWork(name: string, load: () => Promise<BeginLogin>): void {
  works.push({ name, load })
}

/** Fetches the code of all that a login begins, for a user who is about to log in. */
export async function fetchLoginWork(): Promise<void> {
  await Promise.allSettled(works.map(({ load }) => load()))
}

/** Begins the work of all features for a logged-in user, side by side: no feature waits for another. */
export function beginLoginWork(login: Login): void {
  for (const work of works) void begin(work, login)
}

async function begin({ name, load }: LoginWork, login: Login): Promise<void> {
  try {
    await beginWork(name, await loadUntilEnd(name, load, login.signal), login)
  } catch {
    // The login has ended before the code came.
  }
}

/** Begins some work. A failure is only logged, so that it stops nothing else. */
export async function beginWork(name: string, run: BeginLogin, login: Login): Promise<void> {
  try {
    await run(login)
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
