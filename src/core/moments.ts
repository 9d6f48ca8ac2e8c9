import { log } from '~/platform/log'
import { type Listening, untilStopped } from '~/platform/untilStopped'
import { imStatus } from './imStatus'

/** A point in the app's life at which features have work to do. Whoever starts it doesn't know the features. */
export interface Moment {
  /**
   * Adds work, which is removed when the signal aborts or the returned function is called; with `once` also when it
   * starts.
   */
  add(work: () => unknown, options?: Listening & { readonly once?: boolean }): () => void
  /** Starts all work that was added; one failure does not stop the rest. Resolves when all is done. */
  run(): Promise<void>
}

/**
 * Makes a moment. `isNow` is for a moment that lasts, such as a connection: work added while it returns true starts at
 * once.
 */
function moment(name: string, isNow = () => false): Moment {
  const works = new Set<{ start(): Promise<unknown> }>()
  const failed = (error: unknown) => log.error(`Work at "${name}" failed`, error)
  return {
    add(work, { once = false, ...listening } = {}) {
      const entry = {
        start() {
          if (once) stop()
          return new Promise((done) => done(work())).catch(failed)
        },
      }
      const stop = untilStopped(listening, () => {
        works.add(entry)
        return () => works.delete(entry)
      })
      if (works.has(entry) && isNow()) void entry.start()
      return stop
    },
    async run() {
      await Promise.all([...works].map((work) => work.start()))
    },
  }
}

export const moments = {
  /** The user waits for the SMS with which they log in: what a login needs is fetched meanwhile. */
  loginComes: moment('login comes'),
  /**
   * The messaging connection of a logged-in user has been made, for the first time or again: news may have been missed.
   */
  messagingConnected: moment('messaging connected', () => imStatus.state === 'connected'),
  /**
   * The user logs out, gives up their account or blocks the person whom they talk to, or the app is locked: calls and
   * sounds end while the session is still valid.
   */
  activitiesEnd: moment('activities end'),
  /**
   * The login is about to end without the user's doing, as when they log in on another device. The service takes nothing
   * from here any more, but the device can still store something in their chats.
   */
  loginLost: moment('login lost'),
  /** The user has become a member or has paid for more days: prices and rights have changed. */
  membershipChanged: moment('membership changed'),
  /** The service has taken coins: for a gift, or by itself, as it does for each minute of a call. */
  coinsTaken: moment('coins taken'),
  /** The service has given coins that were paid for. */
  coinsBought: moment('coins bought'),
  /** The user has signed in for today and has got the reward. */
  signedIn: moment('signed in'),
  /** The user comes back to the app: what it shows may be old. */
  userBack: moment('user back'),
  /** The user comes back after half an hour or more: other people are online, and lists of people begin anew. */
  userBackLater: moment('user back later'),
  /** The phone is online again, or another line to the service was found: what failed may work now. */
  networkBack: moment('network back'),
  /** The service has taken a heartbeat, one a minute: what it was unable to answer may work now. */
  heartbeat: moment('heartbeat'),
}
