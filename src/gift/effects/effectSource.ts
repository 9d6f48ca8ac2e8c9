import { parseDecimal } from '~/core/json'
import type { AnimEventBean } from '../giftEvents'

/**
 * How often an effect may be repeated. A stranger may have written the address, and must not keep others from their
 * effects.
 */
const MOST_ROUNDS = 5

/** An animation as its address describes it: "gifts/rose.webp?playCount=2&width=300". */
export interface EffectSource {
  readonly url: string
  readonly playCount: number
  /** The width in pixels; null when the effect is as large as there is room. */
  readonly width: number | null
  readonly height: number | null
}

/** The first address of an animation that can be played; null without one. */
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
