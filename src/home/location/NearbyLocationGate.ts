import { KeyValueStore } from '~/core/KeyValueStore'
import { invokeNativeBridge } from '~/core/nativeBridge'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { isAllowed } from '~/platform/Platform'
import { requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import { nearbyListProvider } from '../lists/homeLists'
import { nearbyLocationStatusProvider } from '../lists/NearbyListNotifier'
import { isNonStoreChannel } from './isNonStoreChannel'
import { locationService } from './LocationService'
import { decideLocation, type LocationFacts, type LocationMoment } from './locationRules'

const FIRST_VISIT = 'check_location'

/** Loads the nearby list with the phone's position, and leads the user to the settings that keep the position away. */
export class NearbyLocationGate {
  #settingsPending = false

  /** `signal` is the page's: once it ends, dialogs close and no further question is asked. */
  constructor(private readonly signal: AbortSignal) {}

  onNearbyFirstShown(): Promise<void> {
    return this.#handle('firstShown')
  }

  onLocationBannerTap(): Promise<void> {
    return this.#handle('bannerTapped')
  }

  /** Looks for the position again when the user comes back from the phone's settings. */
  async recheckAfterSettings(): Promise<void> {
    if (!this.#settingsPending) return
    this.#settingsPending = false
    await this.#handle('backFromSettings')
  }

  async #handle(moment: LocationMoment): Promise<void> {
    try {
      await this.#decide(moment)
    } catch (error) {
      if (this.signal.aborted) return
      log.error('附近的人定位失败', error)
      // The list is shown even when the phone doesn't say anything about the position.
      if (nearbyListProvider().state.action === null)
        await nearbyListProvider().loadWithoutPosition('serviceDisabled')
      // The banner's button tells the user.
      if (moment === 'bannerTapped') throw error
    }
  }

  async #decide(moment: LocationMoment): Promise<void> {
    const facts = await readFacts()
    this.signal.throwIfAborted()
    if (moment === 'firstShown' && facts.firstVisit && !facts.ohos) {
      await KeyValueStore.current.write(FIRST_VISIT, false)
      this.signal.throwIfAborted()
    }
    const list = nearbyListProvider()
    const step = decideLocation(moment, facts)
    switch (step) {
      case 'nothing':
        return
      case 'fetch':
        return list.refreshNearbyLocation()
      case 'fetchAsking':
        await list.loadWithPosition()
        this.signal.throwIfAborted()
        // On HarmonyOS the first request may bring the permission, but no position.
        if (facts.ohos && !locationService().cachedFix && (await checkOhosLocationPermission()))
          await list.refreshNearbyLocation()
        return
      case 'explainAndAsk':
      case 'ask':
        return this.#ask(step === 'explainAndAsk')
      case 'openAppSettings':
        this.#settingsPending = true
        await platform.permissions.openAppSettings()
        return
      case 'openLocationSettings':
        this.#settingsPending = true
        await invokeNativeBridge('app_settings', 'openLocationSettings')
        return
      default:
        // Nothing has changed yet. In a browser the settings are opened after the hint that tells where they are.
        this.#settingsPending = moment === 'backFromSettings'
        return list.loadWithoutPosition(step)
    }
  }

  async #ask(askFirst: boolean): Promise<void> {
    const { signal } = this
    // The list loads while the user reads the question.
    if (nearbyListProvider().state.action === null) void nearbyListProvider().load('initial')
    const { location: answer } = await requestPermissionsWithRationale(['location'], { askFirst, signal })
    if (signal.aborted) return
    if (isAllowed(answer)) return nearbyListProvider().loadWithPosition()
    log(`获取定位权限被${answer === 'permanentlyDenied' ? '永久' : ''}拒绝`)
    await nearbyListProvider().loadWithoutPosition('permissionDenied')
  }
}

async function readFacts(): Promise<LocationFacts> {
  const ohos = isOhos()
  const status = ohos ? undefined : await platform.permissions.status('location')
  return {
    ohos,
    firstVisit: KeyValueStore.current.readBool(FIRST_VISIT) ?? true,
    fromStore: !isNonStoreChannel(),
    allowed: ohos ? await checkOhosLocationPermission() : isAllowed(status),
    refusedForGood: status === 'permanentlyDenied',
    serviceOn: ohos || (await isLocationServiceOn()),
    state: nearbyLocationStatusProvider().state,
  }
}

async function checkOhosLocationPermission(): Promise<boolean> {
  try {
    return (await platform.channels.invoke('native_location', 'checkPermission')) === true
  } catch (error) {
    log.error('查询鸿蒙定位权限失败: ', error)
    return false
  }
}

/** Whether the phone's positioning is on; true when the phone doesn't say. */
async function isLocationServiceOn(): Promise<boolean> {
  const answer = await invokeNativeBridge('app_settings', 'isLocationServiceOn').catch(() => true)
  return answer !== false
}
