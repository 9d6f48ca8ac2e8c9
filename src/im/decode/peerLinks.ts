import { buildSettings } from '~/core/buildSettings'
import { currentEdition } from '~/core/editions'
import { withoutPairs } from '~/core/withoutPairs'
import type { ImMessage } from '~/platform/im'
import type { ProcessedTpl } from '../models/TplBean'
import { isServiceNumber } from '../serviceAccounts'
import { parseSenderIdNum } from '../userIds'

/**
 * Whether the links of a message may lead anywhere: the service has sent it, or it was made on this device. Its
 * row tells, which the engine writes; whatever stands inside a message its sender has chosen.
 */
export const isOwnOrOfficial = ({ direction, senderUserId }: ImMessage): boolean =>
  direction === 'send' || isServiceNumber(parseSenderIdNum(senderUserId))

/**
 * Where the links of all other messages may lead, by touch action. The service's own tips travel with what users
 * send, and nobody can tell them from words that a user has put there to pass for the service. So these are places
 * of the app that speak for themselves. What would show the sender's words in a dialog, copy them, download something,
 * call somebody else or send anything in the user's name is not among them, and such a link is only text.
 */
const places: ReadonlySet<string> = new Set([
  // Verifications and the own profile.
  ...['AuthCenter', 'RealName', 'RealNameCheck', 'RealHead', 'RealHeadCheck', 'ApplyVideoAuth'],
  ...['MineHomePage', 'EditMineHomePage', 'HomeTown', 'Birthday', 'Figure', 'School', 'Professional'],
  ...['MySign', 'Voice', 'Level'],
  // Coins and membership, which tell what they cost.
  ...['Recharge', 'VipCenter', 'OpenVip', 'TaskCenter', 'SignPopup', 'AIChatPay', 'ChargeRelation'],
  // What two friends have together. A call is one with the peer, and begins with its price.
  ...['LoveSpace', 'VideoCall', 'VoiceCall'],
  // People and posts.
  ...['OtherHomePage', 'OpenUserCard', 'PostDetail', 'PostPager', 'MyPost', 'PubPost'],
])
const webPages: ReadonlySet<string> = new Set(['Url', 'OpenUrlView', 'OpenUrlPage', 'H5', 'WebView'])

/**
 * The address of a web page to which somebody else may lead the user, or none. Other pages of the service take money,
 * for whomever their address names. A game may find its round by the query, but nobody takes away the bar above it.
 */
export function peerPage(address: string, kind: keyof typeof buildSettings.pagesForPeers): string {
  const wanted = URL.canParse(address) ? new URL(address) : null
  const { web } = currentEdition().urls
  const page = buildSettings.pagesForPeers[kind]
    .map((path) => new URL(path, web).href)
    .find((known) => known === `${wanted?.origin}${wanted?.pathname}`)
  return page && wanted ? withoutPairs(page + wanted.search + wanted.hash, ['nav', 'full']) : ''
}

/** The template with only those links that somebody else may set. */
export function withPeerLinks(template: ProcessedTpl): ProcessedTpl {
  const limited = <T extends { touchType: string; touchValue: string }>(link: T): T => {
    const type = link.touchType.trim()
    if (places.has(type)) return link
    const page = webPages.has(type) ? peerPage(link.touchValue, 'customerService') : ''
    return { ...link, touchType: page && type, touchValue: page }
  }
  return { ...limited(template), segments: template.segments.map(limited) }
}
