import type { AutoplayRule } from './Autoplay'

/** The post half way between the first and the last film in sight: when that one has none, none plays. */
export const middlePost: AutoplayRule = {
  choose: (inSight) => Math.floor(((inSight[0] ?? 0) + (inSight.at(-1) ?? 0)) / 2),
  playsOn: true,
}

/** In rows of two: the card in the middle, on the left and on the right by turns. */
export const middleCard: AutoplayRule = {
  choose(inSight) {
    const row = Math.floor((inSight[0] ?? 0) / 2)
    return inSight[Math.floor((inSight.length - 1 + (row % 2)) / 2)]
  },
  playsOn: false,
}
