import { platform } from '~/platform/current'
import { inCallProvider } from './appState'
import { userIdProvider } from './session'

/** The name of the turn that a window takes for a call; it holds the user's id, since two users may share a browser. */
export const turnOfCalls = () => `calls of ${userIdProvider.state}`

/** Whether the user is in a call, in this window or another. A call that only rings does so in all windows. */
export const isInAnyCall = async (): Promise<boolean> =>
  // This window is asked last: a call may begin here while the browser looks at the others.
  (await platform.turns.isTaken(turnOfCalls())) || inCallProvider.state
