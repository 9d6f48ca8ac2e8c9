import type { AutoplayRule } from './Autoplay'

/** Plays the post half way between the first and the last film in sight; if that post has no film, nothing plays. */
export const middlePost: AutoplayRule = {
  choose: (inSight) => Math.floor(((inSight[0] ?? 0) + (inSight.at(-1) ?? 0)) / 2),
  playsOn: true,
}

/** For lists with two columns: plays the middle card in sight, by turns the left and the right card of a row. */
export const middleCard: AutoplayRule = {
  choose(inSight) {
    const row = Math.floor((inSight[0] ?? 0) / 2)
    return inSight[Math.floor((inSight.length - 1 + (row % 2)) / 2)]
  },
  playsOn: false,
}
