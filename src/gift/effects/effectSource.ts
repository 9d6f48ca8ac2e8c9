import { parseDecimal } from '~/core/json'
import type { AnimEventBean } from '../giftEvents'

/** The address may come from a stranger, who must not keep others from their effects. */
const MOST_ROUNDS = 5

/** An animation as its address tells of it: "gifts/rose.webp?playCount=2&width=300". */
export interface EffectSource {
  readonly url: string
  readonly playCount: number
  /** In pixels; null for as large as there is room. */
  readonly width: number | null
  readonly height: number | null
}

/** Null when there is nothing that can be played. */
export const pickEffectSource = ({ webUrl, gifUrl }: AnimEventBean): EffectSource | null =>
  parseEffectSource(webUrl) ?? parseEffectSource(gifUrl)

export function parseEffectSource(text: string): EffectSource | null {
  const [url, query] = text.split('?')
  if (!url) return null
  const options = new URLSearchParams(query)
  const numberOf = (name: string) => parseDecimal(options.get(name) ?? '')
  return {
    url,
    playCount: Math.min(Math.max(numberOf('playCount') ?? 1, 1), MOST_ROUNDS),
    width: numberOf('width'),
    height: numberOf('height'),
  }
}
