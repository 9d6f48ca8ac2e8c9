import { log } from '~/platform/log'
import { KeyValueStore } from './KeyValueStore'
import { moments } from './moments'
import { Value } from './Notifier'
import { serviceNow } from './serviceClock'
import { perUser } from './userScope'

/** Whether the app is in the foreground. */
export const isForeground = new Value(true)

/** After a shorter pause the user goes on where they were in a list. */
const LATER_MS = 30 * 60_000
/** When the user has left. `performance.now()` may stand still while the phone sleeps. */
let leftAt = 0
/** When the user has come, by `performance.now()`: with the page at first. */
let cameAt = 0

export function setAppForeground(foreground: boolean): void {
  log(`App状态: ${foreground ? '前台' : '后台'}`)
  if (foreground === isForeground.state) return
  isForeground.set(foreground)
  if (!foreground) {
    leftAt = serviceNow()
    return
  }
  cameAt = performance.now()
  void moments.userBack.run()
  if (serviceNow() - leftAt >= LATER_MS) void moments.userBackLater.run()
}

/** Whether a time of the service's is one from before the user has come to the app; false while they are away. */
export const wasBeforeUserCame = (time: number): boolean =>
  isForeground.state && serviceNow() - time > performance.now() - cameAt

/** The key of the main tab now shown; only the tab shell writes it. */
export const currentMainTabProvider = perUser(() => new Value('home'))
/** The index of the main tab now shown. */
export const currentIndexProvider = perUser(() => new Value(0))
/** The key of a main tab that some other page wants shown; the tab shell takes it and clears it. */
export const requestedMainTabProvider = perUser(() => new Value<string | null>(null))
/** The key of a sub tab to show in the requested main tab; the tab's page takes it and clears it. */
export const requestedSubTabProvider = perUser(() => new Value<string | null>(null))

/** The next two count the taps on a tab that is shown already: its page then scrolls up and loads anew. */
export const homeTabRetapProvider = perUser(() => new Value(0))
export const messageTabReselectCount = perUser(() => new Value(0))

/** Whether there is a call, from its first ring to its end; the call service writes this. */
export const inCallProvider = new Value(false)
/** The present call's number and partner, or null; written by the call service. */
export const currentCall = new Value<{ readonly callId: number; readonly partnerId: number } | null>(null)
/** Whose free minute the user has used last; written by the call service when the call is accepted. */
export const usedFreeMinute = new Value<{ readonly of: number } | null>(null)

/** Whether the app is shown without colours, as the service asks on days of mourning. */
export const grayMode = perUser(() => new Value(false))

export type TeenagerPage = 'teenagerPage' | 'setPassword' | 'confirmPassword' | 'enterPassword'
export interface TeenagerModeState {
  readonly enabled: boolean
  readonly page: TeenagerPage
}
/** The lock for children: enabled exactly while a password is stored. Made after the store has been opened. */
export const teenagerModeState = perUser(
  () =>
    new Value<TeenagerModeState>({
      enabled: Boolean(KeyValueStore.current.readString('teenager_pw')),
      page: 'teenagerPage',
    }),
)
