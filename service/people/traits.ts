import type { Person } from './Person'
import { SeededRandom } from './random'

/** Whether the first minute of a video call with this person costs nothing. */
export const isCalledForFree = ({ id, kind, hasPast }: Person): boolean =>
  hasPast && kind === 'human' && new SeededRandom(id * 7).chance(0.25)
