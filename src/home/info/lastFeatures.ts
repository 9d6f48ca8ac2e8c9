import { parseJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { log } from '~/platform/log'
import { HomeFeature, HomeInfo } from './HomeInfo'

const KEY = 'last_features'

/** The entries at the top of the home page as the last run has shown them; undefined when it has shown none. */
export function readLastFeatures(): readonly HomeFeature[] | undefined {
  const stored = KeyValueStore.current.readString(KEY)
  if (stored === null) return undefined
  try {
    return HomeInfo.read(parseJsonMap(stored)).featuresList
  } catch (error) {
    log.error('The last entries cannot be read', error)
    return undefined
  }
}

export function keepLastFeatures(features: readonly HomeFeature[]): void {
  const text = JSON.stringify({ featuresList: features.map(HomeFeature.write) })
  if (text !== KeyValueStore.current.readString(KEY)) void KeyValueStore.current.write(KEY, text)
}
