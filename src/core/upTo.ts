import { cutText } from './characters'
import type { Kind } from './kinds'

/** More than nearly every emoji is made of. */
const MOST_UNITS = 8

/**
 * The beginning of a text that others have written. Without an end it makes the phones of all who see it stand still
 * for seconds.
 */
export const upTo = <T extends string | null>(characters: number, kind: Kind<T>): Kind<T> => ({
  ...kind,
  read: (value) =>
    kind.read(
      typeof value === 'string' ? cutText(value.slice(0, characters * MOST_UNITS), characters) : value,
    ),
})

/** For a name, a sign or a place: no form takes as much. */
export const brief = <T extends string | null>(kind: Kind<T>): Kind<T> => upTo(60, kind)
