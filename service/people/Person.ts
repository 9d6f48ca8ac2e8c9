import { computeAge } from '~/core/calendar'

import type { MessageSettings } from '~/settings/messageSettings'
import type { Position } from './positions'

export type Sex = 'Male' | 'Female'

/** Someone whom the app's users can meet, or one of the users. */
export interface Person {
  readonly id: number
  /** The official account speaks for the app. */
  readonly kind: 'human' | 'ai' | 'official'
  /** Who has one can log in with it. Empty for a user whom only another app knows, null for who lives here. */
  phone: string | null
  /** The only one who can meet a companion that has not been approved; null when everybody can. */
  onlyFor: number | null
  /** Was here before the service started: has friends, posts and a voice. */
  readonly hasPast: boolean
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
  /** Where the phone says that it is. */
  position: Position | null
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
  /** The legal name has been checked. */
  realName: boolean
  level: number
  /** What others may learn, and what the service does for the user. */
  wishes: MessageSettings
  /** Coins a message; null before the first choice, while the level says it. */
  messagePrice: number | null
  /** Coins a minute. */
  voicePrice: number
  videoPrice: number
  /** Whether calls may come. */
  takesVoiceCalls: boolean
  takesVideoCalls: boolean
  /** Seeded people keep this mark; a logged-in user's is set by the online report. */
  online: boolean
  /** ms since the epoch */
  lastSeen: number
  /** Answers a chat by itself. */
  chatty: boolean
}

/** Coins a message. */
export const messagePriceOf = ({ messagePrice, level }: Person): number =>
  messagePrice ?? (level > 20 ? 5 : 2)

const userTypes = { human: 'User', ai: 'AIRobot', official: 'Manager' } as const
/** What somebody is, in the app's word for it: it gives the official its mark. */
export const userTypeOf = ({ kind }: Person): string => userTypes[kind]

export const ageOf = ({ birthday }: Pick<Person, 'birthday'>, now: number): number =>
  computeAge(new Date(`${birthday}T00:00`), new Date(now))
