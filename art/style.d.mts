/** A path on a field of 100 by 100. */
export const heart: string
