/** The path of a heart on a field of 100 by 100. */
export const heart: string
