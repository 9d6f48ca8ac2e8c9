import { Value } from '~/core/Notifier'
import { sleep } from '~/core/signals'
import { perUser } from '~/core/userScope'
import type { PagedListAction } from '~/ui/lists/PagedListState'
import { homeApi } from '../homeApi'
import { type LocationFix, type LocationPromptMode, locationService } from '../location/LocationService'
import { HomeListNotifier } from './HomeListNotifier'
import { lastPeople } from './lastPeople'

/** Why the nearby list has no position; `normal` when it has one, or needs none yet. */
export type NearbyLocationState = 'normal' | 'firstTimeDenied' | 'permissionDenied' | 'serviceDisabled'

export const nearbyLocationStatusProvider = perUser(() => new Value<NearbyLocationState>('normal'))

/** How long the first load waits for a position. */
const PATIENCE_MS = 2500

/** The people around the user. */
export class NearbyListNotifier extends HomeListNotifier {
  /** The position from which all pages of the list are asked for. */
  #fix: LocationFix | null = null

  constructor(private readonly signal: AbortSignal) {
    super('nearby', (offset, ended) => requestNearby(this.#fix, offset, ended), signal, lastPeople.read())
  }

  /** The first load waits until it is clear whether there is a position. */
  override async load(action?: PagedListAction): Promise<void> {
    if (action) await super.load(action)
  }

  /** A reload begins with the position. */
  override reloadChanged(): Promise<void> {
    return this.refreshNearbyLocation()
  }

  async refreshNearbyLocation(mode: LocationPromptMode = 'silent'): Promise<void> {
    const service = locationService()
    if (!service.cachedFix) {
      const asked = service.getCurrentLocation(mode)
      // Indoors a position takes long: until it comes, the list is shown without one.
      const inTime = this.state.action !== null || (await Promise.race([asked.then(() => true), patience()]))
      if (!inTime) await super.reloadChanged()
      await asked
    }
    if (this.signal.aborted) return
    this.#fix = service.cachedFix
    nearbyLocationStatusProvider().set(service.cachedFix ? 'normal' : 'serviceDisabled')
    await super.reloadChanged()
  }

  /** Loads from the start; the banner says why there is no position. */
  async loadWithoutPosition(reason: NearbyLocationState): Promise<void> {
    this.#fix = null
    nearbyLocationStatusProvider().set(reason)
    await super.reloadChanged()
  }
}

const patience = () => sleep(PATIENCE_MS).then(() => false)

function requestNearby(fix: LocationFix | null, offset: number, signal: AbortSignal) {
  if (!fix) return homeApi.requestHomeNearby({ offset, hasPosition: 'False' }, { signal })
  const { province, city, district } = fix
  return homeApi.requestHomeNearby(
    {
      offset,
      lat: fix.latitude,
      lng: fix.longitude,
      ...(province && { province }),
      ...(city && { city }),
      ...(district && { district }),
      hasPosition: 'True',
    },
    { signal },
  )
}
