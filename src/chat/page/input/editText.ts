import { charactersOf } from '~/core/characters'
/** The greatest length of a message, in UTF-16 units. */
export const MAX_LENGTH = 60

export interface Edited {
  readonly text: string
  /** The start of the selected range; for a cursor start and end are the same. */
  readonly start: number
  readonly end: number
}

const withCursor = (text: string, at: number): Edited => ({ text, start: at, end: at })

/** Cuts a text that is too long at its end, but never through a character. */
export function cutToLength(edited: Edited): Edited {
  const { text } = edited
  if (text.length <= MAX_LENGTH) return edited
  const length = charactersOf(text).containing(MAX_LENGTH)?.index ?? MAX_LENGTH
  return withCursor(text.slice(0, length), length)
}

/** Replaces the selection by a piece of text. Changes nothing when the piece does not fit. */
export function insertText(edited: Edited, piece: string): Edited {
  const { text, start, end } = edited
  const next = text.slice(0, start) + piece + text.slice(end)
  return next.length > MAX_LENGTH ? edited : withCursor(next, start + piece.length)
}

/** Removes the selection, or the character before the cursor as a reader sees it. */
export function deleteBackward(edited: Edited): Edited {
  const { text, start, end } = edited
  if (start !== end) return withCursor(text.slice(0, start) + text.slice(end), start)
  const before = [...charactersOf(text.slice(0, start))].at(-1)
  return before ? withCursor(text.slice(0, before.index) + text.slice(start), before.index) : edited
}
