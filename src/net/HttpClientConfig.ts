import type { ServiceKey } from './ServiceKey'
import type { CommonParameters } from './signText'

export interface HttpClientConfig {
  /** The key to seal requests with; null sends and expects everything in clear. */
  readonly serviceKey: ServiceKey | null
  /** What the service is told with every request: device, version, login session. */
  readonly commonParameters: () => CommonParameters
  /** How long the beginning of an answer may take, and then again the rest of it. */
  readonly timeoutMs: number
}
