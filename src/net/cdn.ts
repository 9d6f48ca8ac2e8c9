import { buildSettings } from '~/core/buildSettings'
import { currentEdition, type EditionRecord } from '~/core/editions'

/** The address of the host for pictures, sounds and films, without a "/" at its end. */
let root: string | null = null
/** Further hosts that the service has named for pictures, sounds and films. */
let namedHosts: ReadonlySet<string> = new Set()

export function setCdnBase(base: string): void {
  root = base.replace(/\/+$/, '')
}

export function setNamedCdns(addresses: readonly string[]): void {
  namedHosts = hostsOf(addresses)
}

/** The whole address of a picture, sound or film that the service names by its path. */
export function normalizeCdnUrl(path: string): string {
  if (path === '' || isWhole(path)) return path
  if (root === null) setCdnBase(currentEdition().urls.cdn)
  return path.startsWith('/') ? root + path : `${root}/${path}`
}

/**
 * Whether an address belongs to one of the service's hosts. A stranger's host would learn the user's network address,
 * and that they are there. A path without a host belongs to the service too.
 */
export function isOnOwnHost(address: string): boolean {
  if (!isWhole(address)) return true
  if (!URL.canParse(address)) return false
  const { host } = new URL(address)
  return namedHosts.has(host) || editionHosts(currentEdition()).has(host)
}

/** Whether browsers take a text for an address with a host. They overlook spaces before it, capitals and slashes. */
const isWhole = (text: string) => /^\s*https?:/i.test(text)
const hostsOf = (addresses: readonly string[]) =>
  new Set(addresses.filter((one) => URL.canParse(one)).map((one) => new URL(one).host))

const hostsByEdition = new Map<EditionRecord, ReadonlySet<string>>()
function editionHosts(edition: EditionRecord): ReadonlySet<string> {
  const hosts =
    hostsByEdition.get(edition) ??
    hostsOf([...Object.values(edition.urls), ...buildSettings.trustedWebOrigins])
  hostsByEdition.set(edition, hosts)
  return hosts
}
