let segmenter: Intl.Segmenter | undefined

/** A text by the characters that a reader sees: an emoji is one, whatever it is made of. */
export function charactersOf(text: string): Intl.Segments {
  segmenter ??= new Intl.Segmenter('zh', { granularity: 'grapheme' })
  return segmenter.segment(text)
}

/** How many characters a reader sees. */
export function textLength(text: string): number {
  let length = 0
  for (const _ of charactersOf(text)) length++
  return length
}

/** The text without what goes beyond so many characters. */
export function cutText(text: string, max: number): string {
  if (text.length <= max) return text
  let count = 0
  for (const { index } of charactersOf(text)) if (count++ === max) return text.slice(0, index)
  return text
}
