import { latest } from '~/core/signals'
import type { DomainManager } from '~/net/DomainManager'
import { createHttpClient } from '~/net/httpClient'
import { ServiceKey } from '~/net/ServiceKey'
import { installFakePlatform } from '~/platform/fake/FakePlatform'

declare global {
  interface Window {
    /** Sends so many requests one after the other; each belongs to a load that replaces the load before. */
    sendRequests(service: string, count: number): Promise<void>
  }
}

installFakePlatform()
const loads = latest(new AbortController().signal)
let send: ReturnType<typeof createHttpClient> | null = null

window.sendRequests = async (service, count) => {
  send ??= createHttpClient(
    {
      serviceKey: new ServiceKey({ url: () => `${service}config.json` }),
      commonParameters: () => ({ t: 'A', h: String(Date.now()) }),
      timeoutMs: 30_000,
    },
    { apiBase: `${service}api/` } as DomainManager,
  )
  for (let sent = 0; sent < count; sent++) {
    await send({ path: 'user/app/start', signal: loads.next() })
  }
}
