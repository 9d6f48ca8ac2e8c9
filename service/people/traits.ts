import type { Person } from './Person'
import { SeededRandom } from './random'

/** Who can be called for a first minute without coins. */
export const isCalledForFree = ({ id, kind, hasPast }: Person): boolean =>
  hasPast && kind === 'human' && new SeededRandom(id * 7).chance(0.25)
