import { callProvider } from '~/call/state/CallProvider'
import type { CallProviderState } from '~/call/state/CallProviderState'
import { isMaleGender } from '~/core/gender'
import { useWatch } from '~/ui/useWatch'

/** The other party, as the call's own description and the chat know them. */
function peerOf({ callInfo, userType, peerUser }: CallProviderState) {
  const party = userType === 'called' ? callInfo?.callerInfo : callInfo?.receiverInfo
  const sex = peerUser?.sex ?? ''
  return {
    userId: peerUser?.userId ?? 0,
    name: party?.nickname || (peerUser?.nickname ?? ''),
    headPic: party?.headPic || (peerUser?.headPic ?? ''),
    backPic: party?.backPic ?? '',
    sex: sex && (isMaleGender(sex) ? 'male' : 'female'),
    /** Only users who have proved their name send their picture. */
    isReal: party?.realUser !== false,
  }
}

export const usePeer = () => useWatch(callProvider, peerOf)
