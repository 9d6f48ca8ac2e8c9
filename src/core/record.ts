import { isJsonMap, type JsonMap } from './json'
import { type Kind, ReadError } from './kinds'

export * from './kinds'

type Fields = { readonly [name: string]: Kind<any> }
type ValueOf<F extends Fields> = { readonly [Name in keyof F]: F[Name] extends Kind<infer T> ? T : never }

/**
 * A server object as a table of fields. The table gives the static type, the reader, the writer, value
 * equality and the text form; values are plain immutable objects.
 *
 *     export const Tag = record('Tag', { id: int(), name: text() })
 *     export type Tag = RecordOf<typeof Tag>
 *
 * A record is itself a kind, so it can stand in a `list(Tag)`; as a field of its own use `object(Tag)`.
 */
export interface RecordType<T> extends Kind<T> {
  readonly recordName: string
  /**
   * Reads a record from JSON. Fails with a `ReadError` on anything but a map, and on a wrong value in a strict field.
   */
  read(json: unknown): T
  write(value: T): JsonMap
  /** Makes a record from some fields; the others get their defaults. */
  make(fields?: Partial<T>): T
}
export type RecordOf<R> = R extends RecordType<infer T> ? T : never

export function record<F extends Fields>(recordName: string, fields: F): RecordType<ValueOf<F>> {
  type Value = ValueOf<F>
  const names = Object.keys(fields)
  const kinds = names.map((name) => fields[name] as Kind<unknown>)
  const keys = names.map((name, i) => kinds[i]?.key ?? name)
  // Reading fills a copy of the defaults: one object shape for all values, and no work for missing keys.
  const missing = Object.fromEntries(names.map((name, i) => [name, kinds[i]?.missing])) as Value

  function read(json: unknown): Value {
    if (!isJsonMap(json)) throw new ReadError(`${recordName}: map`, json)
    const value = { ...missing } as Record<string, unknown>
    for (let i = 0; i < names.length; i++) {
      const kind = kinds[i] as Kind<unknown>
      const given = json[keys[i] as string]
      if (kind.local) continue
      if (given === undefined || given === null) {
        if (kind.required) throw new ReadError(`${recordName}.${names[i]}: a value`, given)
        continue
      }
      try {
        value[names[i] as string] = kind.read(given)
      } catch (error) {
        if (error instanceof ReadError) error.message = `${recordName}.${names[i]}: ${error.message}`
        throw error
      }
    }
    return value as Value
  }

  return {
    recordName,
    missing,
    read,
    make: (given) => ({ ...missing, ...given }),
    write(value) {
      const json: JsonMap = {}
      for (let i = 0; i < names.length; i++) {
        const kind = kinds[i] as Kind<unknown>
        if (!kind.local) json[keys[i] as string] = kind.write(value[names[i] as string])
      }
      return json
    },
    equal: (a, b) => a === b || names.every((name, i) => (kinds[i] as Kind<unknown>).equal(a[name], b[name])),
    print: (value) =>
      `${recordName}(${names.map((name, i) => `${name}: ${(kinds[i] as Kind<unknown>).print(value[name])}`).join(', ')})`,
  }
}

/**
 * Reads a record that a page gets beside its location. The browser may have kept it since an older version of the app:
 * null when it is no such record.
 */
export function recordIn<T>(type: RecordType<T>, value: unknown): T | null {
  try {
    return isJsonMap(value) ? type.read(value) : null
  } catch {
    return null
  }
}

/** A record inside a record; null when it is missing or not a map. */
export const object = Object.assign(
  <T>(type: RecordType<T>): Kind<T | null> =>
    objectKind(type, (value) => (isJsonMap(value) ? type.read(value) : null)),
  {
    /** A record that is null when the key is missing; anything but a map fails the read of the whole record. */
    strict: <T>(type: RecordType<T>): Kind<T | null> => objectKind(type, type.read),
    /** A record with all defaults when the key is missing; anything but a map fails the read of the whole record. */
    filled: <T>(type: RecordType<T>): Kind<T> => type,
  },
)
function objectKind<T>(type: RecordType<T>, read: (value: unknown) => T | null): Kind<T | null> {
  return {
    missing: null,
    read,
    write: (value) => (value === null ? null : type.write(value)),
    equal: (a, b) => (a === null || b === null ? a === b : type.equal(a, b)),
    print: (value) => (value === null ? 'null' : type.print(value)),
  }
}
