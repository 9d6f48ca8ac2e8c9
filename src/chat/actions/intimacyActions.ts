import { mayEnterSpace } from '~/social/intimacy/mayEnterSpace'
import { loadIntimacy } from '~/social/intimacy/PrivateIntimateInfo'
import { showIntimacyDetailSheet } from '~/social/public'
import { codeOf } from '~/ui/dialogs/codeOf'
import { tellWhileSlow } from '~/ui/feedback/tellWhileSlow'
import { guardedHere } from '~/ui/guardedHere'

/** Asks the service how close the two are. The answer isn't kept: a message may bring them closer. */
const askForIntimacy = (friendId: number, here: AbortSignal) =>
  tellWhileSlow(loadIntimacy({ friendId }, { signal: here }), here)

/** Opens the place that two friends share, on the given tab, once they are close enough. */
export const openFriendSpace = guardedHere(async (here, friendId: number, tab: string = '') => {
  if (!friendId) return
  const { cpInfo } = await askForIntimacy(friendId, here)
  here.throwIfAborted()
  if (mayEnterSpace(cpInfo)) await showIntimacyDetailSheet(friendId, tab, cpInfo.intimateLevel)
})

/** Shows how close the two are, and what each level gives them. */
export const openIntimacyLevel = guardedHere(async (here, friendId: number) => {
  if (!friendId) return
  const info = await askForIntimacy(friendId, here)
  here.throwIfAborted()
  const code = await codeOf(import('~/social/intimacy/IntimacyLevelDialog'))
  await code?.openIntimacyLevelDialog(info, () => void openFriendSpace(friendId))
})
