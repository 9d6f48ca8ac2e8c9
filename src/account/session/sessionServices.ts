import { log } from '~/core/log'
import type { Session } from '~/core/session'

export interface SessionStart {
  readonly session: Session
  /** The stored session of an earlier run goes on, nobody has just logged in. */
  readonly restored: boolean
  /** Aborts when the session ends. */
  readonly signal: AbortSignal
}

/** What runs while a user with a complete profile is logged in: messaging, the heartbeat, players. */
export interface SessionService {
  readonly name: string
  start?(start: SessionStart): unknown
  /** Runs at every logout, also when `start` never ran. */
  stop?(): unknown
}

const services: SessionService[] = []

export const sessionServices = {
  register(service: SessionService): void {
    services.push(service)
  },

  /** Starts them in the order of registration, each after the one before; a failure stops none. */
  async start(start: SessionStart): Promise<void> {
    for (const service of services) {
      if (start.signal.aborted) return
      await guard(`${service.name}: 启动失败`, () => service.start?.(start))
    }
  },

  async stop(): Promise<void> {
    for (const service of services) await guard(`${service.name}: 停止失败`, () => service.stop?.())
  },
}

async function guard(failure: string, step: () => unknown): Promise<void> {
  try {
    await step()
  } catch (error) {
    log.error(failure, error)
  }
}
