import { EventBus } from '~/core/EventBus'
import { isJsonMap } from '~/core/json'
import type { ImMessage, ImStatus } from '~/platform/im'
import type { ChatMessage } from '../models/ChatMessage'
import type { ProcessedTpl } from '../models/TplBean'
import { type ServerEvents, serverEventKinds } from './eventPayloads'

/** Events of the app's own making. */
interface AppEvents {
  connectionStatusChanged: ImStatus
  privateMessage: ChatMessage
  chatRoomMessage: ChatMessage
  /** A message was sent, or inserted on this device. */
  messageSend: ChatMessage
  publicTextMessage: ProcessedTpl
  messageSending: null
  recallMessage: ImMessage
  SyncReadStatusMessageEvent: null
}

export type Events = AppEvents & ServerEvents
export type EventMessageType = keyof Events

const appEventKinds: readonly (keyof AppEvents)[] = [
  'connectionStatusChanged',
  'privateMessage',
  'chatRoomMessage',
  'messageSend',
  'publicTextMessage',
  'messageSending',
  'recallMessage',
  'SyncReadStatusMessageEvent',
]
const kinds: ReadonlySet<string> = new Set([...appEventKinds, ...serverEventKinds])

/** The event that a server's "eventCode" names, letter by letter. */
export function lookupEventMessageType(code: string): EventMessageType | null {
  return kinds.has(code) ? (code as EventMessageType) : null
}

const isChatMessage = (value: unknown): value is ChatMessage => isJsonMap(value) && 'localId' in value

/**
 * The app's event bus. A server event may name one of the app's own kinds, so those that have handlers are
 * guarded against a payload that is none.
 */
export const eventBus = new EventBus<Events>({
  connectionStatusChanged: (value): value is ImStatus => typeof value === 'string',
  privateMessage: isChatMessage,
  chatRoomMessage: isChatMessage,
  messageSend: isChatMessage,
  publicTextMessage: (value): value is ProcessedTpl => isJsonMap(value) && 'segments' in value,
  recallMessage: (value): value is ImMessage => isJsonMap(value) && 'conversationType' in value,
})
