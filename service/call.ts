import { type JsonMap, parseInt } from '~/core/json'
import type { Person } from './people/Person'
import type { ServiceSession, World } from './world'

/** A request whose envelope has been opened. */
export interface Call {
  readonly path: string
  readonly body: JsonMap
  /** The files of a multipart body, by field. */
  readonly files: ReadonlyMap<string, File>
  /** The short common parameters of the app: "t" platform, "v" version, "s" session … */
  readonly common: ReadonlyMap<string, string>
  readonly world: World
  /** The address that the app reached, with a "/" at its end: `http://127.0.0.1:8787/`. */
  readonly origin: string
  readonly session: ServiceSession
  /** The user who is logged in. */
  readonly me: Person
}
/** A request that needs no login: `session` and `me` may be null. */
export type OpenCall = Omit<Call, 'session' | 'me'> & {
  readonly session: ServiceSession | null
  readonly me: Person | null
}

/** A business answer other than success. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
    readonly errorData: JsonMap | null,
  ) {
    super(message)
  }
}
/** Makes an error that ends a request with this code: `throw refuse(1001, '余额不足')`. */
export const refuse = (code: number, message: string, errorData: JsonMap | null = null) =>
  new Refusal(code, message, errorData)

export const CODE = {
  ok: 200,
  badRequest: 400,
  forbidden: 403,
  unknownPath: 404,
  improperText: 420,
  wrongSmsCode: 421,
  /** At this code the app ends its session. */
  sessionExpired: 500,
  toast: 501,
  dialog: 505,
  banned: 1113,
  cancellationPending: 1114,
} as const

/** A text field of the body, "" when the field is missing; a number is taken as its text. */
export function bodyText(call: Pick<Call, 'body'>, name: string): string {
  const value = call.body[name]
  return typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''
}

/** The key of a file that the body names. Refuses the request when the user hasn't uploaded the file. */
export const uploadedKey = (call: Pick<Call, 'body' | 'world' | 'me'>, name: string): string =>
  ownKey(call, bodyText(call, name))

export function ownKey({ world, me }: Pick<Call, 'world' | 'me'>, key: string): string {
  if (!world.objects.ownOf(me.id, key)) throw refuse(CODE.badRequest, '文件不存在，请重新上传')
  return key
}

const PAGE = 20

/** The page of a list that a request asks for by its "offset". */
export function pageOf<T>({ body }: Pick<Call, 'body'>, all: readonly T[], size = PAGE) {
  const offset = Math.max(0, parseInt(body.offset))
  return { items: all.slice(offset, offset + size), offset, hasMore: all.length > offset + size }
}
