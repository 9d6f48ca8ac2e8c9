import { isForeground } from '~/core/appState'
import { userIdProvider } from '~/core/session'
import { latest } from '~/core/signals'
import { platform } from '~/platform/current'

/** Two users may share a browser. */
const turnInFront = () => `front of ${userIdProvider.state}`
let hasTurn = false

/** Gives the turn to tell of new messages to one window at a time, among those that are in front. */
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

/** Whether another window is in front, and tells the user what there is to tell. */
export const isOtherInFront = async (): Promise<boolean> =>
  (await platform.turns.isTaken(turnInFront())) && !hasTurn
