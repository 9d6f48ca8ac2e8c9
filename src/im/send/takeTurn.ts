import { perUser } from '~/core/userScope'

/** One message's place among those on their way to the same person. */
export interface Turn {
  /** Resolves when all messages before it have left, or never will. */
  readonly came: Promise<void>
  /** The message has left, or never will: the next one may. Every turn has to end with this. */
  leave(): void
}

const lastTurns = perUser(() => new Map<string, Promise<void>>())

/**
 * Takes the next turn in a conversation: messages leave in the order in which the user sent them, however long
 * each has to wait for its file or for the service's word.
 */
export function takeTurn(targetId: string): Turn {
  const came = lastTurns().get(targetId) ?? Promise.resolve()
  let leave = () => {}
  const left = new Promise<void>((resolve) => {
    leave = resolve
  })
  lastTurns().set(
    targetId,
    came.then(() => left),
  )
  return { came, leave }
}
