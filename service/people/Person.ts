import { computeAge } from '~/core/calendar'

import type { UserSettings } from '~/settings/userSettings'
import type { Position } from './positions'

export type Sex = 'Male' | 'Female'

/** A person whom users can meet, or a user. */
export interface Person {
  readonly id: number
  /** The official account speaks for the app. */
  readonly kind: 'human' | 'ai' | 'official'
  /**
   * The number with which the person logs in; "" for a user whom only another app knows, null for people who live in
   * the service.
   */
  phone: string | null
  /** The id of the only user who can meet this companion, because it has not been approved; null when everybody can. */
  onlyFor: number | null
  /** Whether the person was here before the service started, with friends, posts and a voice. */
  readonly hasPast: boolean
  /** Whether sex, nickname and birthday have been filled in. */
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
  /** Where the person's phone is, as it has told. */
  position: Position | null
  height: number
  profession: string
  education: string
  income: string
  marriage: string
  signature: string
  tags: string[]
  vip: boolean
  /** Whether the portrait has been checked against the face. */
  realPerson: boolean
  /** Whether the legal name has been checked. */
  realName: boolean
  level: number
  /** What others may learn of the person, and what the service does in their name. */
  wishes: UserSettings
  /** What a message to the person costs, in coins; null until they choose, while their level decides. */
  messagePrice: number | null
  /** What a minute of a call costs, in coins. */
  voicePrice: number
  videoPrice: number
  /** Whether the person can be called. */
  takesVoiceCalls: boolean
  takesVideoCalls: boolean
  /** Whether the person has the app open. People who live in the service never change this; a user's app reports it. */
  online: boolean
  /** ms since the epoch */
  lastSeen: number
  /** Whether the person answers chats by itself. */
  chatty: boolean
}

/** What a message to the person costs, in coins. */
export const messagePriceOf = ({ messagePrice, level }: Person): number =>
  messagePrice ?? (level > 20 ? 5 : 2)

const userTypes = { human: 'User', ai: 'AIRobot', official: 'Manager' } as const
/** The app's word for what a person is; the official account gets its mark by it. */
export const userTypeOf = ({ kind }: Person): string => userTypes[kind]

export const ageOf = ({ birthday }: Pick<Person, 'birthday'>, now: number): number =>
  computeAge(new Date(`${birthday}T00:00`), new Date(now))
