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

/** How long a load waits for a position. Indoors a position can take long. */
const PATIENCE_MS = 2500
/** Less than a row: so far the list may move without the user's meaning it. */
const NEAR = 80

/** The people around the user. */
export class NearbyListNotifier extends HomeListNotifier {
  /** The position for which the list is loaded from the start. */
  #fix: LocationFix | null = null
  /** What the phone's last answer says of the position. */
  #status: NearbyLocationState = 'normal'
  /** How far down the user has scrolled. */
  #offset = 0

  constructor(private readonly signal: AbortSignal) {
    const request = async (offset: number, action: PagedListAction) => {
      if (action === 'anew') await this.#findPosition('silent')
      // Further pages are asked for with the position of the first.
      const fix = (offset > 0 ? this.state.data?.fix : this.#fix) ?? null
      return { ...(await requestNearby(fix, offset, signal)), fix }
    }
    super('nearby', request, signal, lastPeople.read())
  }

  /**
   * Does nothing without an action, which is how a view asks for the first load: `NearbyLocationGate` starts that load
   * once it knows whether there is a position.
   */
  override async load(action?: PagedListAction): Promise<void> {
    if (action) await super.load(action)
  }

  /** Loads the list anew, beginning with the position. */
  override reloadChanged(): Promise<void> {
    return this.refreshNearbyLocation()
  }

  /**
   * Looks for a position, and loads the list anew with it. A position that comes late counts from the next refresh on:
   * otherwise other people would come under the user's finger, and be greeted in place of those who were there.
   */
  async refreshNearbyLocation(): Promise<void> {
    await this.#findPosition('silent')
    if (!this.signal.aborted) await super.reloadChanged()
  }

  /**
   * Shows the people around a user who has asked for them, or has just allowed the position. The search goes on to its
   * end: the user may be answering the phone's question. If no position comes, those who were loaded without one stay.
   * Whoever looks through them by then sees the others once they are back at the top.
   */
  async loadWithPosition(): Promise<void> {
    const areCurrent = this.#areWithoutPosition
    const from = this.#offset
    await this.#findPosition('userTriggered')
    const isWanted = this.#fix && this.#offset < from + NEAR
    if (!this.signal.aborted && (isWanted || !areCurrent)) await super.reloadChanged()
  }

  override scrolled(offset = 0): void {
    const isBack = this.#offset >= NEAR && offset < NEAR
    this.#offset = offset
    super.scrolled()
    const { data, isBusy } = this.state
    if (isBack && this.#fix && data?.fix === null && !isBusy) void super.reloadChanged()
  }

  async #findPosition(mode: LocationPromptMode): Promise<void> {
    const service = locationService()
    const find = async () => {
      if (await service.isCurrent()) return
      const fix = await service.getCurrentLocation(mode)
      this.#status = fix ? 'normal' : 'serviceDisabled'
    }
    await (mode === 'silent' ? Promise.race([find(), sleep(PATIENCE_MS)]) : find())
    if (this.signal.aborted) return
    this.#fix = service.cachedFix
    nearbyLocationStatusProvider().set(this.#fix ? 'normal' : this.#status)
  }

  /**
   * Says why there is no position, and loads the list without one. People who were loaded without a position stay: the
   * user may be about to tap one of them.
   */
  async loadWithoutPosition(reason: NearbyLocationState): Promise<void> {
    const areCurrent = this.#areWithoutPosition
    this.#fix = null
    nearbyLocationStatusProvider().set(reason)
    if (!areCurrent) await super.reloadChanged()
  }

  /** Whether the list shows, or is loading, people for whom no position was needed. */
  get #areWithoutPosition(): boolean {
    const { action, error } = this.state
    return this.#fix === null && action !== null && error === undefined
  }
}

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
