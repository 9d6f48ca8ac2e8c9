export type Sex = 'Male' | 'Female'

/** Someone whom the app's users can meet, or one of the users. */
export interface Person {
  readonly id: number
  readonly kind: 'human' | 'ai'
  /** Who has one can log in with it. */
  readonly phone: string | null
  /** The sex, nickname and birthday have been filled in. */
  regComplete: boolean
  nickname: string
  sex: Sex
  /** YYYY-MM-DD */
  birthday: string
  /** Keys of stored pictures, served below /cdn/. */
  headPic: string
  photos: string[]
  province: string
  city: string
  hometown: string
  height: number
  profession: string
  education: string
  income: string
  marriage: string
  signature: string
  tags: string[]
  vip: boolean
  /** The portrait has been checked against the face. */
  realPerson: boolean
  level: number
  /** Coins a minute. */
  voicePrice: number
  videoPrice: number
  /** Seeded people keep this mark; a logged-in user's is set by the online report. */
  online: boolean
  /** ms since the epoch */
  lastSeen: number
  /** Answers a chat by itself. */
  chatty: boolean
}

export function ageOf(person: Pick<Person, 'birthday'>, now: number): number {
  const [year = 0, month = 1, day = 1] = person.birthday.split('-').map(Number)
  const today = new Date(now)
  const before =
    today.getMonth() + 1 < month || (today.getMonth() + 1 === month && today.getDate() < day) ? 1 : 0
  return today.getFullYear() - year - before
}
