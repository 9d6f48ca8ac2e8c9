import type { Session } from '~/core/session'
import { log } from '~/platform/log'

export interface SessionStart {
  readonly session: Session
  /** The stored session of an earlier run goes on, nobody has just logged in. */
  readonly restored: boolean
  /** Aborts when the session ends, and with it all that was started. */
  readonly signal: AbortSignal
}

/** What runs while a user with a complete profile is logged in: messaging, the heartbeat, players. */
interface SessionService {
  readonly name: string
  /** Fetches the service's code and gives what starts it. */
  load(): Promise<(start: SessionStart) => unknown>
}

const services: SessionService[] = []

export const sessionServices = {
  register(service: SessionService): void {
    services.push(service)
  },

  /** Starts them in the order of registration, each after the one before; a failure stops none. */
  async start(start: SessionStart): Promise<void> {
    for (const { name, load } of services) {
      try {
        const run = await load()
        if (start.signal.aborted) return
        await run(start)
      } catch (error) {
        log.error(`${name}: 启动失败`, error)
      }
    }
  },
}
