import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

/** The id of the peer whose chat is open; "" when none is. */
export const currentChatTarget = perUser(() => new Value(''))

export const setCurrentChatTarget = (targetId: string): void => currentChatTarget().set(targetId)
