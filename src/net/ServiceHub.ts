import { buildSettings } from '~/core/buildSettings'
import { restoreChosenEdition } from '~/core/chosenEdition'
import { KeyValueStore } from '~/core/KeyValueStore'
import { resumable } from '~/core/resumable'
import { platform } from '~/platform/current'
import { buildCommonParams } from './commonParameters'
import { DomainManager } from './DomainManager'
import { type ApiService, createHttpClient } from './httpClient'
import { initApiVersion, initUserAgent } from './identity'
import { ServiceKey } from './ServiceKey'

const TIMEOUT_MS = 30_000

/** Makes ready what every request needs: store, addresses and client at the start, the rest after the user's consent. */
export class ServiceHub {
  #domains: DomainManager | null = null
  #api: ApiService | null = null

  get domains(): DomainManager {
    return present(this.#domains)
  }
  get api(): ApiService {
    return present(this.#api)
  }

  readonly ensureInitPhase1 = resumable([
    () => KeyValueStore.instance(),
    () => {
      restoreChosenEdition()
      initApiVersion()
      this.#domains = new DomainManager(KeyValueStore.current, () =>
        this.api({ path: 'user/app/findDomainName', quiet: true }),
      )
      this.#api = createHttpClient(
        {
          serviceKey: serviceKey(this.#domains),
          commonParameters: buildCommonParams,
          timeoutMs: TIMEOUT_MS,
        },
        this.#domains,
      )
    },
  ])

  readonly ensureAfterConsent = resumable([
    () => this.ensureInitPhase1(),
    () => {
      initUserAgent()
      void this.domains.refreshServerDomains('coldStart')
    },
  ])
}

export const serviceHub = new ServiceHub()

function present<T>(service: T | null): T {
  if (service === null) throw new Error('The service hub has not been set up yet')
  return service
}

function serviceKey(domains: DomainManager): ServiceKey {
  const pem = buildSettings.publicKey[platform.name]
  return new ServiceKey(pem ? { pem } : { url: () => new URL('/config.json', domains.apiBase).href })
}
