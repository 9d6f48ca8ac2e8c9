import type { NearbyLocationState } from '../lists/NearbyListNotifier'

/**
 * What to do about the position of the nearby list. `fetch` loads the list with a position, a state loads it
 * without one and says why.
 */
export type LocationStep =
  | 'nothing'
  | 'fetch'
  /** Lets the system ask the user. */
  | 'fetchAsking'
  /** Says in a dialog what the position is for, and asks for the permission. */
  | 'explainAndAsk'
  /** Says it beside the system's question. */
  | 'ask'
  | 'openAppSettings'
  | 'openLocationSettings'
  | Exclude<NearbyLocationState, 'normal'>

export interface LocationFacts {
  readonly ohos: boolean
  /** The app may ask for the position by itself once, at the first visit. */
  readonly firstVisit: boolean
  readonly fromStore: boolean
  readonly allowed: boolean
  readonly refusedForGood: boolean
  /** The phone's switch for all positioning. */
  readonly serviceOn: boolean
  readonly state: NearbyLocationState
}
type Rule = readonly [when: Partial<LocationFacts>, step: LocationStep]

/** The first rule whose facts all hold decides; a fact that is not named may be anything. */
const locationRules = {
  /** The list is shown for the first time. */
  firstShown: [
    [{ ohos: true, allowed: true }, 'fetch'],
    [{ ohos: true }, 'firstTimeDenied'],
    // Without a question nothing loads behind one, to be replaced by the people around the position.
    [{ firstVisit: true, fromStore: false, allowed: true }, 'fetch'],
    [{ firstVisit: true, fromStore: false }, 'explainAndAsk'],
    [{ firstVisit: true }, 'firstTimeDenied'],
    [{ allowed: true }, 'fetch'],
    [{}, 'firstTimeDenied'],
  ],
  /**
   * The user taps the banner's button. What keeps the position away is looked up again: it may have changed.
   */
  bannerTapped: [
    [{ ohos: true }, 'fetchAsking'],
    [{ state: 'normal' }, 'nothing'],
    [{ refusedForGood: true }, 'openAppSettings'],
    [{ allowed: false }, 'ask'],
    [{ serviceOn: false }, 'openLocationSettings'],
    // The position did not come in time.
    [{}, 'fetchAsking'],
  ],
  /** The user comes back from the phone's settings. */
  backFromSettings: [
    [{ ohos: true }, 'nothing'],
    [{ allowed: false }, 'permissionDenied'],
    [{ serviceOn: false }, 'serviceDisabled'],
    [{}, 'fetch'],
  ],
} as const satisfies Record<string, readonly Rule[]>

export type LocationMoment = keyof typeof locationRules

export function decideLocation(moment: LocationMoment, facts: LocationFacts): LocationStep {
  const holds = (when: Partial<LocationFacts>) =>
    Object.entries(when).every(([fact, value]) => facts[fact as keyof LocationFacts] === value)
  const rules: readonly Rule[] = locationRules[moment]
  return rules.find(([when]) => holds(when))?.[1] ?? 'nothing'
}
