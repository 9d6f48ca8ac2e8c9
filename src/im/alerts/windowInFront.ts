import { isForeground } from '~/core/appState'
import { userIdProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { platform } from '~/platform/current'

/** The name of the turn; it holds the user's id, since two users may share a browser. */
const turnInFront = () => `front of ${userIdProvider.state}`
let hasTurn = false

/** Lets the windows in front take turns, so that one at a time tells the user of new messages. */
export function takeTurnsInFront(signal: AbortSignal): void {
  const turns = latest(signal)
  const follow = async (isInFront: boolean) => {
    hasTurn = false
    turns.abort()
    if (!isInFront) return
    const turn = turns.next()
    await platform.turns.take(turnInFront(), turn)
    if (!turn.aborted) hasTurn = true
  }
  isForeground.subscribe(follow, { signal })
  void follow(isForeground.state)
}

/** Whether another window is in front and has the turn to tell the user of new messages. */
export const isOtherInFront = async (): Promise<boolean> =>
  (await platform.turns.isTaken(turnInFront())) && !hasTurn
