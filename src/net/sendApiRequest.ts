import type { Json } from '~/core/json'
import type { ApiRequest } from './http'
import { serviceHub } from './ServiceHub'

/**
 * Sends one request and gives the "data" of its answer. Fails with an `ApiError` when the service refuses and
 * with a `TransportError` when there is no usable answer; the user has been told of both by then.
 */
export async function sendApiRequest(request: ApiRequest): Promise<Json> {
  await serviceHub.ensureInitPhase1()
  return serviceHub.api(request)
}
