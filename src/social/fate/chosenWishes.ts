import type { MarriageChooseGroup } from './fateApi'

/** The codes of the chosen options, one for each group of options; null where nothing is chosen. */
export type Wishes = readonly (string | null)[]

/** Gives the wishes that the user has saved before. */
export const firstWishes = (groups: readonly MarriageChooseGroup[]): Wishes =>
  groups.map(({ defaultCode, detailList }) =>
    detailList.some(({ detailCode }) => detailCode === defaultCode) ? defaultCode : null,
  )

/** Says why the wishes can't be sent; null when they can. With `needsAll` every group needs an answer. */
export function missingIn(wishes: Wishes, needsAll: boolean): string | null {
  if (needsAll) return wishes.includes(null) ? '还有信息未填写，无法提交资料' : null
  return wishes.every((wish) => wish === null) ? '请选择要修改的条件' : null
}

/** Gives the wishes in the form that the service takes: the parameter of each group with the chosen code. */
export function wishesToSend(groups: readonly MarriageChooseGroup[], wishes: Wishes): Record<string, string> {
  const answers = groups.flatMap(({ parameter }, index) => {
    const wish = wishes[index] ?? null
    return parameter && wish !== null ? [[parameter, wish] as const] : []
  })
  return Object.fromEntries(answers)
}
