import { buildSettings } from './buildSettings'
import { currentEdition } from './editions'

/** Scheme, host and port of an address; "" when the text is no address. */
export const originOf = (address: string): string => (URL.canParse(address) ? new URL(address).origin : '')

/**
 * Whether pages of this origin may know the session and ask the app for something: the edition's own web and
 * API addresses, and those that the build names. Never the CDN, which holds the uploads of strangers.
 */
export function isTrustedOrigin(origin: string): boolean {
  const { web, api } = currentEdition().urls
  const trusted = [web, api, ...buildSettings.trustedWebOrigins].map(originOf)
  return origin !== '' && origin !== 'null' && trusted.includes(origin)
}

export const isTrustedPage = (address: string): boolean => isTrustedOrigin(originOf(address))
