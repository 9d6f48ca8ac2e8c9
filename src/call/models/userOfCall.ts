import type { CallUserType } from '~/call/state/CallProviderState'
import { ChatUser } from '~/im/models/ChatUser'
import type { CallUser, NetCallBean } from './NetCallBean'

/** The other party of a call, whether the user has placed it or is called; null when the service has named nobody. */
export const otherParty = (
  { callerInfo, receiverInfo }: NetCallBean,
  userType: CallUserType,
): CallUser | null => (userType === 'called' ? callerInfo : receiverInfo)

/** The other party in the form in which the chat knows people; without a number when the service has named nobody. */
export function userOfCall(call: NetCallBean, userType: CallUserType): ChatUser {
  const party = otherParty(call, userType)
  if (!party) return ChatUser.missing
  const { userId, imUserId, nickname, headPic, sex, age } = party
  return ChatUser.make({ userId, imUserId, nickname, headPic, sex, age })
}
