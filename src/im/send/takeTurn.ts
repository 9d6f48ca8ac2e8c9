import { perUser } from '~/core/userScope'

/** The turn of one message among those that are being sent to the same person. */
export interface Turn {
  /** Resolves when all messages before it have been sent or have failed. */
  readonly starts: Promise<void>
  /** Starts the next message's turn. Must be called when this message has been sent or has failed. */
  end(): void
}

const lastTurns = perUser(() => new Map<string, Promise<void>>())

/**
 * Takes the next turn in a conversation. Messages are sent in the order in which the user has written them, however
 * long each of them waits for its upload or its check.
 */
export function takeTurn(targetId: string): Turn {
  const starts = lastTurns().get(targetId) ?? Promise.resolve()
  let end = () => {}
  const ended = new Promise<void>((resolve) => {
    end = resolve
  })
  lastTurns().set(
    targetId,
    starts.then(() => ended),
  )
  return { starts, end }
}
