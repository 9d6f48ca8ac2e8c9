import { int, list, type RecordOf, record, text } from '~/core/record'
import type { TwoLevelOption } from '~/ui/dialogs/showTwoLevelPicker'

// The choices that the service offers in the profile editor.

const ProfessionOption = record('ProfessionOption', { professionId: int(), professionName: text() })
export type ProfessionOption = RecordOf<typeof ProfessionOption>

const ProfessionType = record('ProfessionType', {
  professionTypeText: text(),
  professionList: list(ProfessionOption),
})

const IncomeOption = record('IncomeOption', { incomeCode: text(), incomeText: text() })

export const ProfessionConfig = record('ProfessionConfig', {
  professionConfigList: list(ProfessionType),
  incomeConfigList: list(IncomeOption),
})
export type ProfessionConfig = RecordOf<typeof ProfessionConfig>

export const CityOption = record('CityOption', {
  city: text(),
  cityId: int(),
  province: text(),
  provinceOrderNum: int(),
})
export type CityOption = RecordOf<typeof CityOption>

export const HomeTownConfig = record('HomeTownConfig', { cityConfigList: list(CityOption) })
export type HomeTownConfig = RecordOf<typeof HomeTownConfig>

/** An entry of a picker's first wheel, with the entries of the second wheel that belong to it. */
export interface PickerNode<T> extends TwoLevelOption {
  readonly children: readonly { readonly label: string; readonly value: T }[]
}

/** Gives the provinces in the service's order, each once, with their cities. */
export function buildCityPickerItems({ cityConfigList }: HomeTownConfig): PickerNode<CityOption>[] {
  const provinces = new Map<string, { label: string; value: CityOption }[]>()
  for (const value of cityConfigList.toSorted((a, b) => a.provinceOrderNum - b.provinceOrderNum)) {
    const cities = provinces.get(value.province) ?? []
    provinces.set(value.province, [...cities, { label: value.city, value }])
  }
  return [...provinces].map(([label, children]) => ({ label, children }))
}

export const buildProfessionPickerItems = ({
  professionConfigList,
}: ProfessionConfig): PickerNode<ProfessionOption>[] =>
  professionConfigList.map(({ professionTypeText, professionList }) => ({
    label: professionTypeText,
    children: professionList.map((value) => ({ label: value.professionName, value })),
  }))
