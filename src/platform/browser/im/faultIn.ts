import { isObject } from './protocol'

type Types = { readonly [field: string]: 'string' | 'number' | 'object' }

const messageTypes: Types = {
  uid: 'string',
  conversationType: 'string',
  senderUserId: 'string',
  targetId: 'string',
  sentTime: 'number',
  content: 'object',
}
/** By the kind of the content. Other kinds are of a newer service, and the app says that it doesn't know them. */
const contentTypes: { readonly [kind: string]: Types } = {
  text: { text: 'string' },
  image: { remoteUrl: 'string' },
  voice: { remoteUrl: 'string', duration: 'number' },
  custom: { objectName: 'string', fields: 'object' },
}

/** Names the first wrong field of a delivered message: "senderUserId: string expected, got number". */
export function faultIn(message: unknown): string | null {
  if (!isObject(message)) return 'no message'
  const { content } = message
  const kind = isObject(content) ? String(content.kind) : ''
  return wrongField(message, messageTypes) ?? wrongField(content, contentTypes[kind] ?? {})
}

function wrongField(value: unknown, types: Types): string | null {
  for (const [field, type] of Object.entries(types)) {
    const given = (value as Record<string, unknown>)[field]
    const isRight = type === 'object' ? isObject(given) : typeof given === type
    if (!isRight) return `${field}: ${type} expected, got ${given === null ? 'null' : typeof given}`
  }
  return null
}
