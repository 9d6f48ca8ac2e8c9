import { log } from '~/platform/log'
import { KeyValueStore } from './KeyValueStore'
import { Value } from './Notifier'
import { perUser } from './userScope'

/** False while the app is in the background. */
export const isForeground = new Value(true)

export function setAppForeground(foreground: boolean): void {
  log(`App状态: ${foreground ? '前台' : '后台'}`)
  isForeground.set(foreground)
}

/** The key of the main tab now shown; only the tab shell writes it. */
export const currentMainTabProvider = perUser(() => new Value('home'))
/** The place of that tab in the bar. */
export const currentIndexProvider = perUser(() => new Value(0))
/** A main tab that someone wants shown; the tab shell takes it and clears it. */
export const requestedMainTabProvider = perUser(() => new Value<string | null>(null))
/** A sub tab of it; the tab's page takes it and clears it. */
export const requestedSubTabProvider = perUser(() => new Value<string | null>(null))

/** Count the taps on a tab that is shown already; its page scrolls up and loads anew. */
export const homeTabRetapProvider = perUser(() => new Value(0))
export const messageTabReselectCount = perUser(() => new Value(0))

/** A call is going on, from its first ring to its end; the call service writes it. */
export const inCallProvider = new Value(false)
/** The present call's number and partner; written by the call service. */
export const currentCall = new Value<{ readonly callId: number; readonly partnerId: number } | null>(null)

/** On days of mourning the server asks for an app without colours. */
export const grayMode = perUser(() => new Value(false))

export type TeenagerPage = 'teenagerPage' | 'setPassword' | 'confirmPassword' | 'enterPassword'
export interface TeenagerModeState {
  readonly enabled: boolean
  readonly page: TeenagerPage
}
/** On exactly while a password is stored. Made after the store has been opened. */
export const teenagerModeState = perUser(
  () =>
    new Value<TeenagerModeState>({
      enabled: Boolean(KeyValueStore.current.readString('teenager_pw')),
      page: 'teenagerPage',
    }),
)
