import type { MarriageChooseGroup } from './fateApi'

/** The code of the chosen option, by the place of its group. */
export type Wishes = readonly (string | null)[]

/** What the user has wished for before. */
export const firstWishes = (groups: readonly MarriageChooseGroup[]): Wishes =>
  groups.map(({ defaultCode, detailList }) =>
    detailList.some(({ detailCode }) => detailCode === defaultCode) ? defaultCode : null,
  )

/** Why these can't be sent; null when they can. The first time every group needs an answer. */
export function missingIn(wishes: Wishes, needsAll: boolean): string | null {
  if (needsAll) return wishes.includes(null) ? '还有信息未填写，无法提交资料' : null
  return wishes.every((wish) => wish === null) ? '请选择要修改的条件' : null
}

/** As the service takes them. */
export function wishesToSend(groups: readonly MarriageChooseGroup[], wishes: Wishes): Record<string, string> {
  const answers = groups.flatMap(({ parameter }, index) => {
    const wish = wishes[index] ?? null
    return parameter && wish !== null ? [[parameter, wish] as const] : []
  })
  return Object.fromEntries(answers)
}
