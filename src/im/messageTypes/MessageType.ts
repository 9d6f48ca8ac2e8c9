import { isJsonMap, type Json, type JsonMap } from '~/core/json'
import type { RecordType } from '~/core/record'
import type { ImContent, ImMessage } from '~/platform/im'
import type { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import { asText, firstTextOf, mapIn } from './jsonTexts'

/**
 * Where a message is shown: in a bubble beside its sender's picture, as a line in the middle of the chat, or as a card
 * by itself.
 */
type Place = 'bubble' | 'notice' | 'card'

/** Everything that the app knows of one type of message except its view. */
export interface MessageType<Content, Written = Content> {
  /** Makes the content from the JSON that travels; throws when a value has the wrong type. */
  read(json: Json): Content
  /** Makes the JSON that travels. `read` must give the same content back. */
  write(content: Written): Json
  /** The line for notifications, and for places that have no view of the type. */
  summary(content: Content): string
  /** The line in the list of conversations, where it differs from the summary. */
  preview?(content: Content, sentByMe: boolean): string
  readonly place: Place
  /** The place when the user has sent the message, where it differs. */
  readonly ownPlace?: Place
  /**
   * Whether only the service sends this type, or the app inserts it on its own device. The service refuses it from
   * users.
   */
  readonly isOfficial?: boolean
  /** Whether the list of conversations skips this type, and keeps the line of the message before. */
  readonly isUnlisted?: boolean

  /** Makes the messaging service's own content, which exists for texts, pictures and voices only. */
  toIm?(content: Written): ImContent
  /** Reads the messaging service's own content; null when it is of another kind. */
  fromIm?(content: ImContent): Content | null
  /** Adds what this device has stored with the message, such as whether a dice has rolled, or a picture's size. */
  withLocalExtra?(content: Content, message: ImMessage): Content
  /** Reads the amounts and tips in the content itself; usually they travel beside it. */
  business?(json: JsonMap): Partial<ChatBusinessInfo>
  /**
   * Removes what would let the message pass for an official one, when neither the service nor this device has written
   * it. In a type without this all links (`touchType`) lead nowhere then.
   */
  fromPeer?(content: Content): Content
  /** Whether this user sees the message as an ordinary text. */
  isPlainText?(json: JsonMap, sentByMe: boolean): boolean
}

/**
 * Makes a type whose content is a record. `rest` may bring its own `read` and `write` where the JSON looks different.
 */
export function messageType<Content>(
  record: RecordType<Content>,
  rest: Partial<MessageType<Content>> & Pick<MessageType<Content>, 'summary'>,
): MessageType<Content> {
  return { place: 'bubble', read: (json) => record.read(mapIn(json) ?? json), write: record.write, ...rest }
}

/** Makes a type whose content is only words. Some senders put them into a map, under one of several keys. */
export function wordsType(rest: Partial<MessageType<string>> = {}): MessageType<string> {
  return {
    place: 'bubble',
    read: (json) => (isJsonMap(json) ? firstTextOf(json) : asText(json)),
    write: (words) => words,
    summary: (words) => words,
    ...rest,
  }
}
