import { Value } from '~/core/Notifier'

/** The local ids of the messages whose texts the service is speaking now. */
export const beingSpoken = new Value<readonly string[]>([])
