import { callEvents } from '~/call/callEvents'
import { matchEvents } from '~/call/matchEvents'
import { chatEvents } from '~/chat/chatEvents'
import type { JsonMap } from '~/core/json'
import type { RecordType } from '~/core/record'
import { giftEvents } from '~/gift/giftEvents'
import { roomEvents } from '~/gift/roomEvents'
import { noticeEvents } from '~/im/events/noticeEvents'
import { serverEventKinds } from '~/im/events/serverEventKinds'
import { familyEvents } from '~/social/familyEvents'
import { walletEvents } from '~/wallet/walletEvents'
import { HttpError } from '../../http'
import type { World } from '../../world'
import { mapOf, type Pair, withSamples } from './samples'

/** The records of what events carry; an event that isn't listed carries nothing. */
export const eventPayloads: Readonly<Record<string, RecordType<any>>> = {
  ...noticeEvents.payloads,
  ...chatEvents.payloads,
  ...callEvents.payloads,
  ...matchEvents.payloads,
  ...giftEvents.payloads,
  ...roomEvents.payloads,
  ...walletEvents.payloads,
  ...familyEvents.payloads,
}

/** Raises any event that the app knows. Its fields are made up, apart from those in `given`. */
export function raiseAnyEvent({ im }: World, pair: Pair, event: string, given: JsonMap): void {
  if (!serverEventKinds.some((kind) => kind === event)) {
    throw new HttpError(400, `The events are ${serverEventKinds.join(', ')}`)
  }
  const record = eventPayloads[event]
  const sample = record ? mapOf(record.write(withSamples(record.missing, pair))) : {}
  im.push(pair.to.id, event, { ...sample, ...given })
}
