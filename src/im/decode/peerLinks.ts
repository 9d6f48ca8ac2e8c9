import { isWebAddress } from '~/core/isWebAddress'
import { isTrustedPage } from '~/core/trustedOrigins'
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
 * of the app that speak for themselves. What would show his words in a dialog, copy them, download something, call
 * somebody else or send anything in the user's name is not among them, and such a link is only text.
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

const mayLeadTo = (touchType: string, touchValue: string): boolean =>
  places.has(touchType.trim()) || (webPages.has(touchType.trim()) && isTrustedPage(touchValue.trim()))

/** The address of a web page that an invitation opens; none when it is somebody else's page. */
export const peerPage = (address: string): string =>
  isWebAddress(address) && !isTrustedPage(address) ? '' : address

/** The template with only those links that somebody else may set. */
export function withPeerLinks(template: ProcessedTpl): ProcessedTpl {
  const limited = <T extends { touchType: string; touchValue: string }>(link: T): T =>
    mayLeadTo(link.touchType, link.touchValue) ? link : { ...link, touchType: '', touchValue: '' }
  return { ...limited(template), segments: template.segments.map(limited) }
}
