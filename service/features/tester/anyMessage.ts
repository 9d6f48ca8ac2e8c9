import { isJsonMap, type Json } from '~/core/json'
import { messageTypeOf, messageTypes } from '~/im/messageTypes/messageTypes'
import { HttpError } from '../../http'
import type { World } from '../../world'
import { mapOf, type Pair, withSamples } from './samples'

/** The accounts of the service that send notices. */
const noticeSenders = {
  SystemNotice: 'systemNoticeSender',
  FriendNotice: 'friendNoticeSender',
  PraiseNotice: 'praiseNoticeSender',
  CommentNotice: 'commentNoticeSender',
} as const

/** Sends a message of any type that the app can read. Its fields are made up, apart from those in `given`. */
export function sendAnyMessage({ im }: World, pair: Pair, type: string, given: Json): void {
  const row = messageTypeOf(type)
  if (!row) throw new HttpError(400, `The types are ${Object.keys(messageTypes).join(', ')}`)
  const sample: unknown = withSamples(row.read({}), pair)
  const words = typeof given === 'string' && given !== '' ? given : '这是一条测试消息'
  const content = isJsonMap(sample) ? { ...sample, ...mapOf(given) } : words
  const ends = { from: pair.from.id, to: pair.to.id }

  if (Object.hasOwn(noticeSenders, type)) {
    const sender = noticeSenders[type as keyof typeof noticeSenders]
    im.notice(ends.to, sender, mapOf(row.write(content)))
  } else if (type === 'AIVoiceText') {
    // The app offers to read a text aloud when the message says how long that takes.
    const extra = JSON.stringify({ userId: ends.from, extraAttribute: { ttaDuration: 6 } })
    im.send({ ...ends, content: isJsonMap(content) ? String(content.content) : content, extra })
  } else if (row.toIm) {
    im.send({ ...ends, content: row.toIm(content) })
  } else {
    im.sendCustom({ ...ends, type, context: row.write(content) })
  }
}
