import { isNolo } from '~/core/editions'
import { openSheet } from '~/ui/dialogs/openDialog'
import { AgeFilterSheet } from './AgeFilterSheet'
import { FilterSheet } from './FilterSheet'

export function showFilterSheet(): Promise<void> {
  const Sheet = isNolo() ? AgeFilterSheet : FilterSheet
  return openSheet((close, closed) => <Sheet close={close} closed={closed} />, { label: '筛选' })
}
