import type { JsonMap } from '~/core/json'
import { bodyText, type Call } from '../../call'
import { acceptedMessages } from './AcceptedMessages'

/**
 * Wraps an endpoint, so that each message is allowed and charged once, by the id that its sender has given it: the app
 * asks again when the answer was lost. A refused message may be tried again.
 */
export const oncePerMessage =
  (allow: (call: Call) => JsonMap) =>
  (call: Call): JsonMap => {
    const id = bodyText(call, 'localMsgId')
    if (id === '') return allow(call)
    const accepted = acceptedMessages(call.world)
    const known = accepted.answerTo(call.me.id, id)
    if (known) return known
    const answer = allow(call)
    accepted.add(call, id, answer)
    return answer
  }
