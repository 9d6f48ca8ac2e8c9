import type { Json } from '~/core/json'
import type { ApiRequest } from './http'
import { serviceHub } from './ServiceHub'

/**
 * Sends a request and gives the "data" of its answer. Rejects with an `ApiError` when the service refuses, and with a
 * `TransportError` when no usable answer comes. Whoever has asked tells the user.
 */
export async function sendApiRequest(request: ApiRequest): Promise<Json> {
  await serviceHub.ensureInitPhase1()
  return serviceHub.api(request)
}
