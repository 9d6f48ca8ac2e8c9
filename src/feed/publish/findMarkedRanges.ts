/** A part of a text; `end` is the position behind its last character. */
export interface TextRange {
  readonly start: number
  readonly end: number
}

/** Finds the words in a text, in capitals or not. Parts that touch each other are joined. */
export function findMarkedRanges(text: string, words: readonly string[]): TextRange[] {
  const plain = lowerCase(text)
  const found: TextRange[] = []
  for (const word of new Set(words.map((one) => lowerCase(one.trim())))) {
    if (word === '') continue
    for (let at = plain.indexOf(word); at >= 0; at = plain.indexOf(word, at + word.length)) {
      found.push({ start: at, end: at + word.length })
    }
  }
  found.sort((a, b) => a.start - b.start)
  const ranges: TextRange[] = []
  for (const { start, end } of found) {
    const last = ranges.at(-1)
    if (last && start <= last.end) ranges[ranges.length - 1] = { ...last, end: Math.max(last.end, end) }
    else ranges.push({ start, end })
  }
  return ranges
}

/** Turns a text into small letters. Letters that would become two stay, so that all positions remain the same. */
function lowerCase(text: string): string {
  const lower = text.toLowerCase()
  if (lower.length === text.length) return lower
  return text.replace(/./gsu, (letter) => {
    const small = letter.toLowerCase()
    return small.length === letter.length ? small : letter
  })
}
