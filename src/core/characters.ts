let segmenter: Intl.Segmenter | undefined

/** The characters of a text as a reader sees them: an emoji counts as one, whatever it is made of. */
export function charactersOf(text: string): Intl.Segments {
  segmenter ??= new Intl.Segmenter('zh', { granularity: 'grapheme' })
  return segmenter.segment(text)
}

/** The number of characters that a reader sees. */
export function textLength(text: string): number {
  let length = 0
  for (const _ of charactersOf(text)) length++
  return length
}

/** Cuts a text after `max` characters. */
export function cutText(text: string, max: number): string {
  if (text.length <= max) return text
  let count = 0
  for (const { index } of charactersOf(text)) if (count++ === max) return text.slice(0, index)
  return text
}
