import { KeyValueStore } from '~/core/KeyValueStore'

/** As the service itself has given it: never from the address of a page, which anybody can make up. */
export const customerServiceUrl = (): string =>
  (KeyValueStore.current.readString('find_news_customer_url') ?? '').trim()
