import { lastSeen } from '~/core/lastSeen'
import { HomeInfo } from './HomeInfo'

/** The home information of the last run, with nothing in it but the entries at the top of the page and the first tab. */
export const lastFeatures = lastSeen('last_features', HomeInfo)
