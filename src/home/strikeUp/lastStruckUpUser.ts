import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

export interface StruckUpUser {
  readonly userId: number
  readonly nickname: string
  readonly headPic: string
}

/** Whom the user has greeted last from a home card: the home page offers to go on to the chat. */
export const lastStruckUpUserProvider = perUser(() => new Value<StruckUpUser | null>(null))
