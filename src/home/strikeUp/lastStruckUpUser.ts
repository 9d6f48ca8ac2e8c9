import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

export interface StruckUpUser {
  readonly userId: number
  readonly nickname: string
  readonly headPic: string
}

/** The person whom the user has greeted last from a home card; the home page offers a chat with them. */
export const lastStruckUpUserProvider = perUser(() => new Value<StruckUpUser | null>(null))
