import type { JsonMap } from '~/core/json'
import { bodyText, type Call } from '../../call'
import { perWorld } from '../../world'

const REMEMBERED = 20_000

const answers = perWorld(() => new Map<string, JsonMap>())

/**
 * Wraps an endpoint, so that each message is allowed and charged once, by the id that its sender has given it: the app
 * asks again when the answer was lost. A refused message may be tried again.
 */
export const oncePerMessage =
  (allow: (call: Call) => JsonMap) =>
  (call: Call): JsonMap => {
    const id = bodyText(call, 'localMsgId')
    if (id === '') return allow(call)
    const known = answers(call.world)
    const key = `${call.me.id} ${id}`
    const answer = known.get(key) ?? allow(call)
    known.set(key, answer)
    if (known.size > REMEMBERED) known.delete(known.keys().next().value!)
    return answer
  }
