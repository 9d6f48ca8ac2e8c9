import { log } from '~/platform/log'

/** Waits for work without which the start can go on: its failure is for the log. */
export const logged = <T>(failure: string, work: Promise<T>): Promise<T | undefined> =>
  work.catch((error) => {
    log.error(failure, error)
    return undefined
  })
