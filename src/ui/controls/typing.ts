import type { ChangeEvent, CompositionEvent } from 'react'
import { cutText, textLength } from '~/core/characters'

type Field = HTMLInputElement | HTMLTextAreaElement
type Change = (text: string) => string
const asItIs: Change = (text) => text

/**
 * Gives what a field takes of its text after a change: what `clean` leaves of it, and of what was typed or pasted no more
 * than there is room for. The rest of the text stays, and the cursor stays behind what was added. `group` may add spaces
 * to the text.
 */
export function takeTyped(field: Field, max: number, clean = asItIs, group = asItIs): string {
  const { value, selectionEnd } = field
  const all = clean(value)
  const before = clean(value.slice(0, selectionEnd ?? value.length))
  // Of the whole text `clean` may take all that stands before the cursor, such as a country code.
  const added = all.startsWith(before) ? before : ''
  const surplus = Math.max(0, textLength(all) - max)
  const kept = cutText(added, Math.max(0, textLength(added) - surplus))
  const text = group(cutText(kept + all.slice(added.length), max))
  if (text !== value) {
    // If React wrote the text, the cursor would be at its end.
    const cursor = group(kept).length
    field.value = text
    field.setSelectionRange(cursor, cursor)
  }
  return text
}

/**
 * The listeners of a field whose text has a greatest length. `text` is what it has held so far: a longer one, which the
 * service has written, loses nothing by a change.
 */
export const typing = (text: string, onChange: (text: string) => void, maxLength: number, clean?: Change) => {
  const take = (field: Field, lengthBefore: number) =>
    onChange(takeTyped(field, Math.max(maxLength, lengthBefore), clean))
  return {
    // While pinyin is typed, the field holds its letters, which are more than the characters that replace them. So the
    // text is cut only afterwards.
    onChange: ({ target, nativeEvent }: ChangeEvent<Field>) =>
      (nativeEvent as InputEvent).isComposing ? onChange(target.value) : take(target, textLength(text)),
    onCompositionEnd: ({ currentTarget, data }: CompositionEvent<Field>) =>
      take(currentTarget, textLength(currentTarget.value) - textLength(data)),
  }
}
