import { int, maybe, type RecordOf, record } from '~/core/record'

/** The ages of the people whom the home lists show. */
export const SearchConfig = record('SearchConfig', {
  minAge: maybe(int.strict()),
  maxAge: maybe(int.strict()),
})
export type SearchConfig = RecordOf<typeof SearchConfig>
