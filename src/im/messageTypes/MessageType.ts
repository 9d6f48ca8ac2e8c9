import { isJsonMap, type Json, type JsonMap } from '~/core/json'
import type { RecordType } from '~/core/record'
import type { ImContent, ImMessage } from '~/platform/im'
import type { ChatBusinessInfo } from '../models/ChatBusinessInfo'
import { firstTextOf, mapIn } from './jsonTexts'

/** In a bubble at its sender's side, as a line in the middle, or as a card of the full width. */
export type Place = 'bubble' | 'notice' | 'card'

/** All that the app knows of one type of message, but for its view: that is a row of `chat/rows/messageViews`. */
export interface MessageType<Content, Written = Content> {
  /** From the JSON that travels; fails where the content's record does. */
  read(json: Json): Content
  /** To the JSON that travels: what `read` makes the same content of. */
  write(content: Written): Json
  /** One line for notifications, and wherever else the message is not shown itself. */
  summary(content: Content): string
  /** The same in the list of conversations, where that says more. */
  preview?(content: Content, sentByMe: boolean): string
  readonly place: Place
  /** For own messages, where it differs. */
  readonly ownPlace?: Place
  /** The conversation's line in the list passes over it, to the message before. */
  readonly isUnlisted?: boolean

  /** Texts, pictures and voices have forms of their own in the messaging service; `fromIm` gives null for others. */
  toIm?(content: Written): ImContent
  fromIm?(content: ImContent): Content | null
  /** Adds what only this device knows of it. */
  withLocalExtra?(content: Content, message: ImMessage): Content
  /** What the content itself says of money and tips. */
  business?(json: JsonMap): Partial<ChatBusinessInfo>
  /** Whether it says nothing to this user but its words. */
  isPlainText?(json: JsonMap, sentByMe: boolean): boolean
}

type Rest<Content, Written> = Partial<MessageType<Content, Written>> & {
  summary: MessageType<Content>['summary']
}

/** A type that carries a record; `rest` may read and write it in another form. */
export function messageType<Content>(
  record: RecordType<Content>,
  rest: Rest<Content, Content>,
): MessageType<Content> {
  return { place: 'bubble', read: (json) => record.read(mapIn(json) ?? json), write: record.write, ...rest }
}

/** A type that carries nothing but words: as a text, or as the first text in a map. */
export function wordsType(rest: Partial<MessageType<string>> = {}): MessageType<string> {
  return {
    place: 'bubble',
    read: (json) => (isJsonMap(json) ? firstTextOf(json) : String(json ?? '')),
    write: (words) => words,
    summary: (words) => words,
    ...rest,
  }
}
