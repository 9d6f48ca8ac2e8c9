import type { CallUserType } from '~/call/state/CallProviderState'
import { ChatUser } from '~/im/models/ChatUser'
import type { CallUser, NetCallBean } from './NetCallBean'

/** The other party of a call, whether the user has placed it or is called. */
export const userOfCall = ({ callerInfo, receiverInfo }: NetCallBean, userType: CallUserType): ChatUser =>
  chatUserOf(userType === 'called' ? callerInfo : receiverInfo)

/**
 * A party of a call in the form in which the chat knows people. The number is missing when the service has named
 * nobody.
 */
function chatUserOf(party: CallUser | null): ChatUser {
  if (!party) return ChatUser.missing
  const { userId, imUserId, nickname, headPic, sex, age } = party
  return ChatUser.make({ userId, imUserId, nickname, headPic, sex, age })
}
