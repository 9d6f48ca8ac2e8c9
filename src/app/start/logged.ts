import { log } from '~/platform/log'

/** Waits for work without which the start can go on. A failure is only logged. */
export const logged = <T>(failure: string, work: Promise<T>): Promise<T | undefined> =>
  work.catch((error) => {
    log.error(failure, error)
    return undefined
  })
