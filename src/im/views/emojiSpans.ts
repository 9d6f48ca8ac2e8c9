import { emojiTable } from '../models/emojiTable'

const emojiCodePattern = /\[[^[\]]+\]/g

/** A piece of a text: words, or an emoji with its code and picture. */
type EmojiSpan = string | { readonly code: string; readonly picture: string }

/** The most pieces of a text. More pictures would only keep the phone busy: the rest stays as it was written. */
const MOST_SPANS = 400

/** Cuts a text at its emoji codes; brackets around anything else stay text. */
export function buildEmojiSpans(text: string): EmojiSpan[] {
  const spans: EmojiSpan[] = []
  let end = 0
  for (const match of text.matchAll(emojiCodePattern)) {
    const [code] = match
    const picture = emojiTable.get(code)
    if (!picture) continue
    if (spans.length >= MOST_SPANS) break
    if (match.index > end) spans.push(text.slice(end, match.index))
    spans.push({ code, picture })
    end = match.index + code.length
  }
  if (end < text.length) spans.push(text.slice(end))
  return spans
}

/** Whether a text is one to three emoji and nothing else, which are shown large, without a bubble. */
export function isEmojiOnlyText(text: string): boolean {
  // Most texts are done here, without being cut up.
  if (!text.startsWith('[') || !text.endsWith(']')) return false
  const spans = buildEmojiSpans(text)
  return spans.length <= 3 && spans.every((span) => typeof span !== 'string')
}
