import { KeyValueStore } from '~/core/KeyValueStore'

/**
 * The address of the customer service, as the service itself has given it. The address of a page must not name it:
 * anybody can make one up.
 */
export const customerServiceUrl = (): string =>
  (KeyValueStore.current.readString('find_news_customer_url') ?? '').trim()
