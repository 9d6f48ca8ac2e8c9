import { isJsonMap, type JsonMap } from '~/core/json'

/** Something that a web page asks the app to do. */
export interface H5Action {
  readonly action: string | null
  readonly param: JsonMap | null
}

/** Reads an action: an object, its JSON text, or the JSON text of that text. Null when there is nothing to do. */
export function parseH5Action(payload: unknown): H5Action | null {
  let value = payload
  for (let turn = 0; turn < 2 && typeof value === 'string'; turn++) value = JSON.parse(value)
  if (!isJsonMap(value)) return null
  const { action = null, param } = value
  if (action !== null && typeof action !== 'string') throw new TypeError('"action" is not a text')
  return { action, param: isJsonMap(param) ? param : null }
}
