import type { ServiceKey } from './ServiceKey'
import type { CommonParameters } from './signText'

export interface HttpClientConfig {
  /** Null sends and expects everything in clear. */
  readonly serviceKey: ServiceKey | null
  /** Told to the service with every request: device, version, login session. */
  readonly commonParameters: () => CommonParameters
  /** For the beginning of an answer, and again for the rest of it. */
  readonly timeoutMs: number
}
