import {
  boolToJsonString,
  isJsonMap,
  type Json,
  type JsonMap,
  parseBool,
  parseBoolOrNull,
  parseInt,
  parseIntOrNull,
  parseString,
  repairLoneSurrogates,
} from './json'
import { withoutTricks } from './withoutTricks'

/**
 * What one field of a record holds: how it is read from JSON, written, compared and printed.
 *
 * Each kind comes in up to three strictnesses, because the service's answers do:
 * - `int()` turns whatever comes into the type ("5", 5.9 and 5 are 5), else gives the default;
 * - `int.plain()` takes only the right JSON type, anything else gives the default;
 * - `int.strict()` takes only the right JSON type, anything else fails the read of the whole record.
 * A missing key and null always give the default.
 */
export interface Kind<T> {
  readonly missing: T
  /** Reads the field's JSON value, which is never null or undefined here. */
  read(value: unknown): T
  write(value: T): Json
  equal(a: T, b: T): boolean
  print(value: T): string
  /** The key in JSON, when it differs from the field's name. */
  readonly key?: string
  /** Whether a missing key fails the read of the whole record. */
  readonly required?: boolean
  /** Whether the field stays out of JSON: a read gives the default, a write leaves it out. */
  readonly local?: boolean
}

export class ReadError extends Error {
  constructor(
    expected: string,
    readonly value: unknown,
  ) {
    super(
      `${expected} expected, got ${value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value}`,
    )
    this.name = 'ReadError'
  }
}

function scalar<T extends string | number | boolean | null>(
  missing: T,
  read: (value: unknown) => T,
  write: (value: T) => Json = (value) => value,
): Kind<T> {
  return { missing, read, write, equal: Object.is, print: String }
}

const strictly =
  <T>(expected: string, test: (value: unknown) => value is T, turn: (value: T) => T = (value) => value) =>
  (value: unknown): T => {
    if (test(value)) return turn(value)
    throw new ReadError(expected, value)
  }
const isText = (value: unknown): value is string => typeof value === 'string'
const isNumber = (value: unknown): value is number => typeof value === 'number'
const isFlag = (value: unknown): value is boolean => typeof value === 'boolean'

const readable = (value: string) => withoutTricks(repairLoneSurrogates(value))

export const text = Object.assign(
  (missing = ''): Kind<string> => scalar(missing, (value) => readable(parseString(value, missing))),
  {
    plain: (missing = ''): Kind<string> =>
      scalar(missing, (value) => (isText(value) ? readable(value) : missing)),
    strict: (missing = ''): Kind<string> => scalar(missing, strictly('text', isText, readable)),
  },
)

/** A whole number; a fraction is cut toward zero. */
export const int = Object.assign(
  (missing = 0): Kind<number> => scalar(missing, (value) => parseInt(value, missing)),
  {
    plain: (missing = 0): Kind<number> =>
      scalar(missing, (value) => (isNumber(value) ? parseInt(value, missing) : missing)),
    strict: (missing = 0): Kind<number> => scalar(missing, strictly('number', isNumber, Math.trunc)),
  },
)

/** A real number, printed with its fraction ("5.0"), as the service writes it. */
export const real = Object.assign(
  (missing = 0): Kind<number> =>
    realKind(missing, (value) => {
      const number = isText(value) && value.trim() !== '' ? Number(value) : value
      return isNumber(number) && Number.isFinite(number) ? number : missing
    }),
  {
    plain: (missing = 0): Kind<number> => realKind(missing, (value) => (isNumber(value) ? value : missing)),
    strict: (missing = 0): Kind<number> => realKind(missing, strictly('number', isNumber)),
  },
)
function realKind(missing: number, read: (value: unknown) => number): Kind<number> {
  return {
    ...scalar(missing, read),
    print: (value) => (Number.isInteger(value) ? value.toFixed(1) : String(value)),
  }
}

/** A truth value, written as "True" or "False". */
export const flag = Object.assign(
  (missing = false): Kind<boolean> => scalar(missing, (value) => parseBool(value, missing), boolToJsonString),
  {
    orNull: (): Kind<boolean | null> => scalar<boolean | null>(null, parseBoolOrNull, boolToJsonString),
    strict: (missing = false): Kind<boolean> =>
      scalar(missing, strictly('truth value', isFlag), boolToJsonString),
  },
)

/** A truth value, written as a JSON boolean. */
export const jsonBool = Object.assign(
  (missing = false): Kind<boolean> => scalar(missing, (value) => parseBool(value, missing)),
  {
    plain: (missing = false): Kind<boolean> => scalar(missing, (value) => (isFlag(value) ? value : missing)),
    strict: (missing = false): Kind<boolean> => scalar(missing, strictly('truth value', isFlag)),
  },
)

/** A kind that also allows null, which it gives when the key is missing or null. */
export function maybe<T>(kind: Kind<T>): Kind<T | null> {
  return {
    ...kind,
    missing: null,
    write: (value) => (value === null ? null : kind.write(value)),
    equal: (a, b) => (a === null || b === null ? a === b : kind.equal(a, b)),
    print: (value) => (value === null ? 'null' : kind.print(value)),
  }
}

export const intOrNull = (): Kind<number | null> => scalar<number | null>(null, parseIntOrNull)

const none: readonly never[] = Object.freeze([])

/** A list; items are read by their own kind, a null item gives that kind's default. */
export const list = Object.assign(<T>(item: Kind<T>): Kind<readonly T[]> => listKind(item, () => none), {
  strict: <T>(item: Kind<T>): Kind<readonly T[]> =>
    listKind(item, (value) => {
      throw new ReadError('list', value)
    }),
})
function listKind<T>(item: Kind<T>, otherwise: (value: unknown) => readonly T[]): Kind<readonly T[]> {
  return {
    missing: none,
    read(value) {
      if (!Array.isArray(value)) return otherwise(value)
      const items = new Array<T>(value.length)
      for (let i = 0; i < value.length; i++) {
        const one = value[i]
        items[i] = one === null || one === undefined ? item.missing : item.read(one)
      }
      return items
    },
    write: (value) => value.map((one) => item.write(one)),
    equal: (a, b) => a === b || (a.length === b.length && a.every((one, i) => item.equal(one, b[i] as T))),
    print: (value) => `[${value.map((one) => item.print(one)).join(', ')}]`,
  }
}

/** A JSON value kept as it is. */
export const json = (): Kind<Json> => ({
  missing: null,
  read: (value) => value as Json,
  write: (value) => value,
  equal: sameJson,
  print: (value) => JSON.stringify(value),
})

const emptyMap: JsonMap = Object.freeze({})

/** A JSON map with any keys and values. */
export const map = Object.assign((): Kind<JsonMap> => mapKind(() => emptyMap), {
  strict: (): Kind<JsonMap> =>
    mapKind((value) => {
      throw new ReadError('map', value)
    }),
})
function mapKind(otherwise: (value: unknown) => JsonMap): Kind<JsonMap> {
  return {
    missing: emptyMap,
    read: (value) => (isJsonMap(value) ? value : otherwise(value)),
    write: (value) => value,
    equal: sameJson,
    print: (value) => JSON.stringify(value),
  }
}

/** A JSON map whose values are all of one kind. */
export const mapOf = Object.assign(
  <T>(item: Kind<T>): Kind<Readonly<Record<string, T>>> => mapOfKind(item, () => ({})),
  {
    strict: <T>(item: Kind<T>): Kind<Readonly<Record<string, T>>> =>
      mapOfKind(item, (value) => {
        throw new ReadError('map', value)
      }),
  },
)
function mapOfKind<T>(
  item: Kind<T>,
  otherwise: (value: unknown) => Record<string, T>,
): Kind<Readonly<Record<string, T>>> {
  const each = <U>(value: Readonly<Record<string, unknown>>, turn: (one: unknown) => U) =>
    Object.fromEntries(Object.entries(value).map(([key, one]) => [key, turn(one)]))
  return {
    missing: Object.freeze({}),
    read: (value) =>
      isJsonMap(value)
        ? each(value, (one) => (one === null ? item.missing : item.read(one)))
        : otherwise(value),
    write: (value) => each(value, (one) => item.write(one as T)),
    equal: (a, b) => {
      const keys = Object.keys(a)
      return (
        keys.length === Object.keys(b).length &&
        keys.every((key) => key in b && item.equal(a[key] as T, b[key] as T))
      )
    },
    print: (value) =>
      `{${Object.entries(value)
        .map(([key, one]) => `${key}: ${item.print(one)}`)
        .join(', ')}}`,
  }
}

/** A field whose key in JSON is not its name. */
export function at<T>(key: string, kind: Kind<T>): Kind<T> {
  return { ...kind, key }
}

/** A truth value that the service sends the other way round: true in JSON reads as false. */
export function opposite(kind: Kind<boolean>): Kind<boolean> {
  return {
    ...kind,
    missing: !kind.missing,
    read: (value) => !kind.read(value),
    write: (value) => kind.write(!value),
  }
}

/** A field that only the app knows: it stands in the record, but not in JSON. */
export function local<T>(kind: Kind<T>): Kind<T> {
  return { ...kind, local: true }
}

/** A field whose missing or null value fails the read of the whole record. */
export function required<T>(kind: Kind<T>): Kind<T> {
  return { ...kind, required: true }
}

/** A text of which logs show only the length. */
export function secret<T extends string | null>(kind: Kind<T>): Kind<T> {
  return { ...kind, print: (value) => `*${value?.length ?? 0}` }
}

function sameJson(a: Json, b: Json): boolean {
  if (a === b) return true
  if (typeof a !== 'object' || typeof b !== 'object' || a === null || b === null) return false
  if (Array.isArray(a) !== Array.isArray(b)) return false
  const keys = Object.keys(a)
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => key in b && sameJson((a as JsonMap)[key] as Json, (b as JsonMap)[key] as Json))
  )
}
