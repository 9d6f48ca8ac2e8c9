import { log } from '~/platform/log'

/** A point in the app's life at which features have work to do that the shell does not know. */
export interface Moment {
  /** Adds work; returns the way to take it back. */
  add(work: () => unknown): () => void
  /** Starts all of it; one failure does not stop the rest. */
  run(): void
}

function moment(name: string): Moment {
  const works = new Set<() => unknown>()
  const failed = (error: unknown) => log.error(`Work at "${name}" failed`, error)
  return {
    add(work) {
      works.add(work)
      return () => void works.delete(work)
    },
    run() {
      for (const work of [...works]) new Promise((done) => done(work())).catch(failed)
    },
  }
}

export const moments = {
  /** The start is over and nobody is logged in (not on HarmonyOS): the carrier login fetches its number. */
  startedLoggedOut: moment('started logged out'),
  /** HarmonyOS, 3 s after the first login of this run: purchases that were never finished are made good. */
  purchasesDue: moment('purchases due'),
  /** The messaging connection of a logged-in user stands, for the first time or again: he may have missed something. */
  messagingConnected: moment('messaging connected'),
  /** The phone is online again, or another line to the service was found: what failed may work now. */
  networkBack: moment('network back'),
  /** After a login and at each return to the app: somebody may have sent the user an invitation to copy. */
  inviteDue: moment('invite due'),
}
