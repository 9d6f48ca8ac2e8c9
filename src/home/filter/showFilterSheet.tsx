import { perEdition } from '~/core/editions'
import { openSheet } from '~/ui/dialogs/openDialog'
import { AgeFilterSheet } from './AgeFilterSheet'
import { FilterSheet } from './FilterSheet'

const sheetOfEdition = perEdition({ common: FilterSheet, nolo: AgeFilterSheet })

export function showFilterSheet(): Promise<void> {
  const Sheet = sheetOfEdition()
  return openSheet((close) => <Sheet close={close} />, { label: '筛选' })
}
