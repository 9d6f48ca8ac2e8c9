import { ChannelError } from '../Platform'

/** The messages that the phone may send. */
export type FromPhone =
  | { kind: 'result'; id: number; result: unknown }
  | { kind: 'error'; id: number; error: ChannelError }
  /** The phone has taken up the call, which may take as long as the user likes. */
  | { kind: 'working'; id: number }
  | { kind: 'call'; id: number; channel: string; method: string; args: unknown }
  | { kind: 'event'; channel: string; event: unknown }

/** Reads a message of the phone; null when it is none of those that README.md lists. */
export function readPhoneMessage(data: unknown): FromPhone | null {
  const message = parse(data)
  const { id, channel, method, error } = message
  if (typeof channel === 'string') {
    if ('event' in message) return { kind: 'event', channel, event: message.event }
    if (typeof id !== 'number' || typeof method !== 'string') return null
    return { kind: 'call', id, channel, method, args: message.args ?? {} }
  }
  if (typeof id !== 'number') return null
  if ('result' in message) return { kind: 'result', id, result: message.result }
  if (message.working === true) return { kind: 'working', id }
  if (typeof error !== 'object' || error === null) return null
  const { code, message: text, details } = error as Record<string, unknown>
  return { kind: 'error', id, error: new ChannelError(String(code), String(text ?? code), details ?? null) }
}

function parse(data: unknown): Record<string, unknown> {
  try {
    const value: unknown = typeof data === 'string' ? JSON.parse(data) : null
    return typeof value === 'object' && value !== null ? (value as Record<string, unknown>) : {}
  } catch {
    return {}
  }
}
