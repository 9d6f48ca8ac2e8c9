import { log } from '~/platform/log'

/** A service that works only while somebody is logged in and the messaging connection stands. */
export interface ImReadyService {
  readonly name: string
  /** The user is logged in and connected; runs once until `stop`. */
  start?(): unknown
  /** The user has logged out. */
  stop?(): unknown
  /** Connected: after `start`, and again after each reconnect. */
  connected?(): unknown
  /** Connects the messaging engine anew; one service has this. */
  reconnect?(token: string): Promise<unknown>
}

const services: ImReadyService[] = []

export const imReadyServices = {
  register(service: ImReadyService): void {
    services.push(service)
  },

  /** Runs one step of every service in the order of registration; a failure does not stop the others. */
  run(step: 'start' | 'stop' | 'connected'): void {
    for (const service of services) {
      new Promise((done) => done(service[step]?.())).catch((error) =>
        log.error(`${service.name}: ${step} failed`, error),
      )
    }
  },

  async reconnect(token: string): Promise<void> {
    for (const service of services) await service.reconnect?.(token)
  },
}
