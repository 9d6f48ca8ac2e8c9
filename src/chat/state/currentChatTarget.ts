import { Value } from '~/core/Notifier'
import { perUser } from '~/core/userScope'

/** The peer of the chat that is open; empty when none is. */
export const currentChatTarget = perUser(() => new Value(''))

export const setCurrentChatTarget = (targetId: string): void => currentChatTarget().set(targetId)
