/** Gives one spelling for each sex, which the service writes in several ways; an unknown text stays as it is. */
export function normalizeGender(value: unknown): string {
  const text = value === null || value === undefined ? '' : String(value)
  const known = { male: 'Male', female: 'Female', unknow: 'Unknow', unknown: 'Unknow' }
  const key = text.toLowerCase()
  return Object.hasOwn(known, key) ? known[key as keyof typeof known] : text
}

export const isMaleGender = (value: unknown): boolean => normalizeGender(value) === 'Male'
export const isFemaleGender = (value: unknown): boolean => normalizeGender(value) === 'Female'

/** Gives "male" or "female"; null for an unknown sex. */
export function genderKey(sex: string): 'male' | 'female' | null {
  if (isMaleGender(sex)) return 'male'
  return isFemaleGender(sex) ? 'female' : null
}
