import { lastSeen } from '~/core/lastSeen'
import { HomeInfo } from './HomeInfo'

/** The entries at the top of the home page as the last run has shown them, and nothing else of it. */
export const lastFeatures = lastSeen('last_features', HomeInfo)
