import { Notifier } from '~/core/Notifier'
import { perUser } from '~/core/userScope'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { tellFailure } from '~/ui/feedback/errors'
import { homeApi } from '../homeApi'
import { reloadHomeLists } from '../lists/homeLists'
import type { SearchConfig } from './SearchConfig'

export const YOUNGEST = 18
/** The highest age on the scale; it means "and older". */
export const OLDEST = 50

export interface AgeRange {
  readonly min: number
  readonly max: number
}
export const DEFAULT_AGES: AgeRange = { min: YOUNGEST, max: 35 }

/** The ages of the people whom the home lists show. The service keeps them; null until they are loaded. */
export class SearchConfigNotifier extends Notifier<AgeRange | null> {
  constructor(private readonly signal: AbortSignal) {
    super(null)
  }

  async load(): Promise<void> {
    try {
      const config = await homeApi.requestSearchConfig({}, { signal: this.signal })
      this.publish(rangeOf(config))
    } catch (error) {
      tellFailure(error, '', this.signal)
    }
  }

  /** Saves the ages, and loads the home lists anew. Rejects when the service doesn't take them. */
  async save({ min, max }: AgeRange): Promise<void> {
    const { signal } = this
    await askAgainIfLost(() => homeApi.saveSearchConfig({ minAge: min, maxAge: max }, { signal }), signal)
    signal.throwIfAborted()
    this.publish({ min, max })
    reloadHomeLists()
  }
}

export const searchConfigProvider = perUser((signal) => new SearchConfigNotifier(signal))

const onScale = (age: number): number => Math.min(OLDEST, Math.max(YOUNGEST, age))

export function rangeOf({ minAge, maxAge }: SearchConfig): AgeRange {
  const range = { min: onScale(minAge ?? DEFAULT_AGES.min), max: onScale(maxAge ?? DEFAULT_AGES.max) }
  return range.min <= range.max ? range : DEFAULT_AGES
}

export const ageText = (age: number): string => `${age}${age >= OLDEST ? '+' : ''}`

/** A range as the user reads it: "18～50+". */
export const rangeText = ({ min, max }: AgeRange): string => `${min}～${ageText(max)}`
