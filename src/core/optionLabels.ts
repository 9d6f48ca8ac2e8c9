/** The next maps give the words for the codes in a profile, in the order in which they are offered. */
export const marriageStatusOptions: ReadonlyMap<string, string> = new Map([
  ['Single', '单身'],
  ['InLove', '恋爱中'],
  ['Divorce', '离异'],
  ['Widowed', '丧偶'],
  ['Married', '已婚'],
])

export const educationOptions: ReadonlyMap<string, string> = new Map([
  ['HighSchool', '高中及以下'],
  ['Specialty', '专科'],
  ['Undergraduate', '本科'],
  ['Master', '硕士'],
  ['Doctor', '博士及以上'],
])

/** The label of a code; an unknown code is shown as it is. */
export function labelOf(options: ReadonlyMap<string, string>, code: string): string {
  const key = code.trim()
  return options.get(key) ?? key
}
