import { KeyValueStore } from '~/core/KeyValueStore'
import { lastSeen } from '~/core/lastSeen'
import { record, text } from '~/core/record'

const ownPage = lastSeen('last_mine', record('OwnPage', { customerUrl: text() }))

/**
 * The address of the customer service, as the service itself has given it: the one for this user, or else the one for
 * everybody. The address of a page must not name it: anybody can make one up.
 */
export const customerServiceUrl = (): string =>
  ownPage.read()?.customerUrl.trim() ||
  (KeyValueStore.current.readString('find_news_customer_url') ?? '').trim()
