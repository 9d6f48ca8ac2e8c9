import type { ImContent, ImMessage } from '../../im'

/**
 * What a window and the messaging service say to each other: one JSON object a frame.
 *
 * 1. The window opens the WebSocket and says `hello` with its token; the answer is `welcome` with a code.
 * 2. The service sends `messages`, oldest first; the window stores them and says `got`. What it has not
 *    confirmed comes again after the next `hello`, so receivers drop the ids that they know.
 * 3. A `send` is answered by `sent`. Without an answer the window repeats it under the same id.
 * 4. `ping` is answered by `pong`, as a page cannot see the pings of the WebSocket itself; `kicked` ends a
 *    connection whose account has logged in elsewhere.
 */
export type WindowFrame =
  | { type: 'hello'; token: string }
  | { type: 'send'; message: OutgoingMessage }
  | { type: 'got'; uids: string[] }
  | { type: 'ping' }

export type ServiceFrame =
  | { type: 'welcome'; code: number; userId: string; time: number }
  | { type: 'messages'; messages: WireMessage[] }
  | { type: 'sent'; uid: string; code: number }
  | { type: 'pong' }
  | { type: 'kicked' }

export interface OutgoingMessage
  extends Pick<ImMessage, 'uid' | 'conversationType' | 'targetId' | 'extra' | 'push'> {
  content: ImContent
}

export interface WireMessage extends OutgoingMessage {
  senderUserId: string
  sentTime: number
  /** Whether the message has waited for its receiver. */
  offline?: boolean
  /**
   * Whether the app neither stores nor counts the message, as with the service's events. Like the others it waits for a
   * receiver who is away.
   */
  transient: boolean
}

/** The service's own codes, besides those of the engine. */
export const NOT_A_MESSAGE = 400
export const NOT_ALLOWED = 403
export const NO_SUCH_USER = 404

/** Reads a frame; null when the data are no frame. */
export function readFrame(data: unknown): Record<string, unknown> | null {
  if (typeof data !== 'string') return null
  try {
    const frame: unknown = JSON.parse(data)
    return isObject(frame) && typeof frame.type === 'string' ? frame : null
  } catch {
    return null
  }
}

export function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
