import type { NearbyLocationState } from '../lists/NearbyListNotifier'

/**
 * What to do about the position of the nearby list. `fetch` loads the list with a position. A `NearbyLocationState`
 * loads it without a position, and says why.
 */
export type LocationStep =
  | 'nothing'
  | 'fetch'
  /** As `fetch`, however long the position takes; the phone may ask the user for the permission. */
  | 'fetchAsking'
  /** Says in a dialog what the position is for, and asks for the permission. */
  | 'explainAndAsk'
  /** Asks for the permission, and says beside the phone's question what the position is for. */
  | 'ask'
  | 'openAppSettings'
  | 'openLocationSettings'
  | Exclude<NearbyLocationState, 'normal'>

export interface LocationFacts {
  readonly ohos: boolean
  /** Whether the user sees the list for the first time: only then may the app ask for the position unbidden. */
  readonly firstVisit: boolean
  readonly fromStore: boolean
  readonly allowed: boolean
  readonly refusedForGood: boolean
  /** Whether the phone's switch for all positioning is on. */
  readonly serviceOn: boolean
  readonly state: NearbyLocationState
}
type Rule = readonly [when: Partial<LocationFacts>, step: LocationStep]

/**
 * For each moment the rules in order: the first whose facts all hold decides. A fact that a rule doesn't name may be
 * anything.
 */
const locationRules = {
  /** The nearby list is shown for the first time. */
  firstShown: [
    [{ ohos: true, allowed: true }, 'fetch'],
    [{ ohos: true }, 'firstTimeDenied'],
    // With the permission there is no question, and so no list behind it that the people around the position would
    // replace.
    [{ firstVisit: true, fromStore: false, allowed: true }, 'fetch'],
    [{ firstVisit: true, fromStore: false }, 'explainAndAsk'],
    [{ firstVisit: true }, 'firstTimeDenied'],
    [{ allowed: true }, 'fetch'],
    [{}, 'firstTimeDenied'],
  ],
  /** The user taps the banner's button. The facts are looked up again: they may have changed. */
  bannerTapped: [
    [{ ohos: true }, 'fetchAsking'],
    [{ state: 'normal' }, 'nothing'],
    [{ refusedForGood: true }, 'openAppSettings'],
    [{ allowed: false }, 'ask'],
    [{ serviceOn: false }, 'openLocationSettings'],
    // The only reason left is that the position did not come in time.
    [{}, 'fetchAsking'],
  ],
  /** The user comes back from the phone's settings. */
  backFromSettings: [
    [{ ohos: true }, 'nothing'],
    [{ allowed: false }, 'permissionDenied'],
    [{ serviceOn: false }, 'serviceDisabled'],
    [{}, 'fetchAsking'],
  ],
} as const satisfies Record<string, readonly Rule[]>

export type LocationMoment = keyof typeof locationRules

export function decideLocation(moment: LocationMoment, facts: LocationFacts): LocationStep {
  const holds = (when: Partial<LocationFacts>) =>
    Object.entries(when).every(([fact, value]) => facts[fact as keyof LocationFacts] === value)
  const rules: readonly Rule[] = locationRules[moment]
  return rules.find(([when]) => holds(when))?.[1] ?? 'nothing'
}
