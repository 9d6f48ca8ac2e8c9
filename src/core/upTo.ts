import { cutText } from './characters'
import type { Kind } from './kinds'

/** The most UTF-16 units that count as one character; nearly every emoji has fewer. */
const MOST_UNITS = 8

/**
 * A text of which only the first characters are read. Others have written it, and an endless one would make the phones
 * of all who see it stand still for seconds.
 */
export const upTo = <T extends string | null>(characters: number, kind: Kind<T>): Kind<T> => ({
  ...kind,
  read: (value) =>
    kind.read(
      typeof value === 'string' ? cutText(value.slice(0, characters * MOST_UNITS), characters) : value,
    ),
})

/** A name, a sign or a place of at most 60 characters, more than any form takes. */
export const brief = <T extends string | null>(kind: Kind<T>): Kind<T> => upTo(60, kind)
