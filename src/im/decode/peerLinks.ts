import { buildSettings } from '~/core/buildSettings'
import { currentEdition } from '~/core/editions'
import { withoutPairs } from '~/core/withoutPairs'
import type { ImMessage } from '~/platform/im'
import type { ProcessedTpl } from '../models/TplBean'
import { isServiceNumber } from '../serviceAccounts'
import { parseSenderIdNum } from '../userIds'

/**
 * Whether the links of a message may lead anywhere, because the service has sent it or it was made on this device. The
 * message's row says so, which the engine writes; everything inside a message is its sender's choice.
 */
export const isOwnOrOfficial = ({ direction, senderUserId }: ImMessage): boolean =>
  direction === 'send' || isServiceNumber(parseSenderIdNum(senderUserId))

/**
 * The actions that links in all other messages may start. The service's own tips travel with what users send, and
 * cannot be told from words that a user has put there to pass for the service. So only places of the app that speak for
 * themselves are allowed. Actions that show the sender's words in a dialog, copy them, download something, call
 * somebody else or send anything in the user's name are missing; their links are only text.
 */
const places: ReadonlySet<string> = new Set([
  // Verifications and the user's own profile.
  ...['AuthCenter', 'RealName', 'RealNameCheck', 'RealHead', 'RealHeadCheck', 'ApplyVideoAuth'],
  ...['MineHomePage', 'EditMineHomePage', 'HomeTown', 'Birthday', 'Figure', 'School', 'Professional'],
  ...['MySign', 'Voice', 'Level'],
  // Coins and membership; their pages tell the prices.
  ...['Recharge', 'VipCenter', 'OpenVip', 'TaskCenter', 'SignPopup', 'AIChatPay', 'ChargeRelation'],
  // The place that two friends share, and calls. A call goes to the peer, and begins with its price.
  ...['LoveSpace', 'VideoCall', 'VoiceCall'],
  // People and posts.
  ...['OtherHomePage', 'OpenUserCard', 'PostDetail', 'PostPager', 'MyPost', 'PubPost'],
])
const webPages: ReadonlySet<string> = new Set(['Url', 'OpenUrlView', 'OpenUrlPage', 'H5', 'WebView'])

/**
 * The address of a web page to which a message of somebody else may lead; "" when it may not. Other pages of the
 * service take money, for whomever their address names. A game may find its round by the query, but the bar above it
 * stays.
 */
export function peerPage(address: string, kind: keyof typeof buildSettings.pagesForPeers): string {
  const wanted = URL.canParse(address) ? new URL(address) : null
  const { web } = currentEdition().urls
  const page = buildSettings.pagesForPeers[kind]
    .map((path) => new URL(path, web).href)
    .find((known) => known === `${wanted?.origin}${wanted?.pathname}`)
  return page && wanted ? withoutPairs(page + wanted.search + wanted.hash, ['nav', 'full']) : ''
}

/** Removes the links from a template that somebody else may not set. */
export function withPeerLinks(template: ProcessedTpl): ProcessedTpl {
  const limited = <T extends { touchType: string; touchValue: string }>(link: T): T => {
    const type = link.touchType.trim()
    if (places.has(type)) return link
    const page = webPages.has(type) ? peerPage(link.touchValue, 'customerService') : ''
    return { ...link, touchType: page && type, touchValue: page }
  }
  return { ...limited(template), segments: template.segments.map(limited) }
}

/** Removes all links from a content that somebody else has sent: its type doesn't say where they may lead. */
export const withoutLinks = <T>(content: T): T =>
  JSON.parse(JSON.stringify(content), (name, value) =>
    name === 'touchType' || name === 'touchValue' ? '' : value,
  )
